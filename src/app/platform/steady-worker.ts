const AGAIN_MS = 3_000;

/** In a browser a worker's file comes over the network. When that fails, it is opened again and told what it has missed. */
export class SteadyWorker<To, From> {
  private readonly create: () => Worker;
  private readonly hear: (message: From) => void;
  private worker!: Worker;
  /** All that it was told, until it first answers. */
  private untold: To[] | null = [];
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(create: () => Worker, hear: (message: From) => void) {
    this.create = create;
    this.hear = hear;
    this.open();
  }

  tell(message: To): void {
    this.untold?.push(message);
    this.worker.postMessage(message);
  }

  /** Nothing it says is heard any more. Told a `last` word, it closes by itself when it is done. */
  end(last?: To): void {
    clearTimeout(this.timer);
    this.worker.onmessage = this.worker.onerror = null;
    if (last) this.worker.postMessage(last);
    else this.worker.terminate();
  }

  private open(): void {
    const worker = this.worker = this.create();
    worker.onmessage = ({ data }: MessageEvent<From>) => {
      this.untold = null;
      this.hear(data);
    };
    worker.onerror = event => {
      // Errors of its program name themselves.
      if (event instanceof ErrorEvent) return;
      this.timer = setTimeout(() => {
        this.open();
        for (const message of this.untold ?? []) this.worker.postMessage(message);
      }, AGAIN_MS);
    };
  }
}

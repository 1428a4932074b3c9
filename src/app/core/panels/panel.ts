/**
 * How a component that lies over the page closes itself, with its answer. Each has its own: `inject(Panel<number>)` in
 * one that answers a number.
 */
export class Panel<A = unknown> {
  /** Asked when Back, Escape or a tap beside it would close it. False: it stays, or something inside it took the press. */
  mayClose: () => boolean | Promise<boolean> = () => true;

  constructor(private readonly end: (answer?: A) => unknown) {}

  close(answer?: A): void {
    this.end(answer);
  }

  /** Somebody wants to leave it without an answer. */
  async dismiss(): Promise<void> {
    // A modal takes a moment.
    if (await this.mayClose()) await this.end();
  }
}

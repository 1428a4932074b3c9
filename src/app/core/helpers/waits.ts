const FIRST_MS = 1_000;
const LONGEST_MS = 30_000;

/** One step that is tried again after growing waits until it has worked. */
export class Waits {
  private timer?: ReturnType<typeof setTimeout>;
  private next = FIRST_MS;

  later(step: () => void): void {
    this.stop();
    this.timer = setTimeout(step, this.next);
    this.next = Math.min(this.next * 2, LONGEST_MS);
  }

  stop(): void {
    clearTimeout(this.timer);
  }

  /** It has worked, or there is a new reason to hope. */
  reset(): void {
    this.stop();
    this.next = FIRST_MS;
  }
}

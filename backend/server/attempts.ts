/** Counts by name what may happen only so often: a wrong code, so that short ones cannot be guessed, or the same news. */
export class Attempts {
  private readonly most: number;
  private readonly forMs: number;
  private readonly failures = new Map<string, number[]>();

  constructor(most: number, forMs: number) {
    this.most = most;
    this.forMs = forMs;
  }

  /** True when there were too many failures lately. */
  exhausted(name: string): boolean {
    const recent = (this.failures.get(name) ?? []).filter(at => Date.now() - at < this.forMs);
    if (recent.length) this.failures.set(name, recent);
    else this.failures.delete(name);
    return recent.length >= this.most;
  }

  fail(name: string): void {
    this.failures.set(name, [...this.failures.get(name) ?? [], Date.now()]);
  }

  forget(name: string): void {
    this.failures.delete(name);
  }
}

import { signal } from '@angular/core';

/** A list that the server hands out in numbered pages, from 1 until an empty one. */
export class PagedList<T> {
  /** Null until the first page is there. */
  readonly items = signal<readonly T[] | null>(null);
  /** The last page asked for didn't come; `more` asks for it again. */
  readonly failed = signal(false);
  readonly ended = signal(false);
  /** The next page to ask for. */
  readonly page = signal(1);
  private running: object | null = null;

  constructor(private readonly request: (page: number) => Promise<readonly T[]>) {}

  async more(): Promise<void> {
    if (!this.running && !this.ended()) await this.load();
  }

  /** From the first page on. What is shown stays until that is there. */
  async restart(): Promise<void> {
    this.page.set(1);
    this.ended.set(false);
    await this.load();
  }

  private async load(): Promise<void> {
    const run = this.running = {};
    const page = this.page();
    this.failed.set(false);
    try {
      const items = await this.request(page);
      if (run !== this.running) return;
      this.items.update(known => page === 1 ? items : [...known ?? [], ...items]);
      this.ended.set(!items.length);
      this.page.set(page + 1);
    } catch {
      if (run === this.running) this.failed.set(true);
    } finally {
      if (run === this.running) this.running = null;
    }
  }
}

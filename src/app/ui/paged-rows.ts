import { signal } from '@angular/core';

/** Rows that come page by page, from 1, until a page is empty. */
export class PagedRows<T extends { id: number }> {
  readonly rows = signal<readonly T[]>([]);
  /** "more": there may be another page. */
  readonly state = signal<'loading' | 'more' | 'complete' | 'failed'>('loading');
  private page = 0;
  private run = 0;

  constructor(private readonly request: (page: number) => Promise<readonly T[]>) {}

  /** The rows shown stay until the first page is there. */
  restart(): Promise<void> {
    this.page = 0;
    return this.load();
  }

  async next(): Promise<void> {
    if (this.state() === 'more') await this.load();
  }

  /** After a failure: the same page once more. */
  async load(): Promise<void> {
    const run = ++this.run;
    this.state.set('loading');
    try {
      const rows = await this.request(this.page + 1);
      if (run !== this.run) return;
      const shown = this.page++ ? this.rows() : [];
      // Whoever moved between two pages in the meantime is not shown twice.
      this.rows.set([...shown, ...rows.filter(({ id }) => !shown.some(row => row.id === id))]);
      this.state.set(rows.length ? 'more' : 'complete');
    } catch {
      if (run === this.run) this.state.set('failed');
    }
  }
}

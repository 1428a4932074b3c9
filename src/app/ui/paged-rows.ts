import { signal } from '@angular/core';

type Change<T> = (rows: readonly T[]) => readonly T[];

/** Rows that come page by page, from 1, until a page isn't full. None is shown twice, and what is shown stays while it is read again. */
export class PagedRows<T, Id = number> {
  readonly rows = signal<readonly T[]>([]);
  /** "more": there may be another page. */
  readonly state = signal<'loading' | 'more' | 'complete' | 'failed'>('loading');
  /** So many pages are shown. */
  private pages = 0;
  /** The shown rows have to be read again before others can follow them. */
  private isStale = true;
  /** The page up to which the latest request reads. */
  private last = 1;
  private run = 0;
  /** Made while an answer is on its way, which may be older. */
  private changes: Change<T>[] | null = null;

  /**
   * `idOf` tells rows apart, and knows one again that another page or a later answer brings. A page has at least `full` rows
   * when others follow it.
   */
  constructor(private readonly request: (page: number) => Promise<readonly T[]>, private readonly idOf: (row: T) => Id, private readonly full = 1) {}

  /** The first page, in place of all that is shown. */
  restart(): Promise<void> {
    this.isStale = true;
    return this.read(1);
  }

  /** As many pages as are shown. */
  refresh(): Promise<void> {
    this.isStale = true;
    return this.read(Math.max(1, this.pages));
  }

  async next(): Promise<void> {
    if (this.state() !== 'more') return;
    this.state.set('loading');
    await this.read(this.pages + 1);
  }

  /** After a failure: the same once more. */
  load(): Promise<void> {
    return this.read(this.last);
  }

  /** To the top. */
  add(row: T): void {
    this.apply(rows => [row, ...rows.filter(other => this.idOf(other) !== this.idOf(row))]);
  }

  change(id: Id, change: (row: T) => T): void {
    this.apply(rows => rows.map(row => this.idOf(row) === id ? change(row) : row));
  }

  remove(id: Id): void {
    this.apply(rows => rows.filter(row => this.idOf(row) !== id));
    // The first row of the next page has moved up to one that was read.
    this.isStale = true;
  }

  clear(): void {
    this.run++;
    this.pages = 0;
    this.isStale = true;
    this.rows.set([]);
    this.state.set('loading');
  }

  private apply(change: Change<T>): void {
    this.rows.update(change);
    this.changes?.push(change);
  }

  private async read(last: number): Promise<void> {
    const run = ++this.run;
    const rows = new Map<Id, T>(this.isStale ? [] : this.rows().map(row => [this.idOf(row), row]));
    let page = this.isStale ? 0 : this.pages;
    let goesOn: boolean;
    const changes: Change<T>[] = this.changes = [];
    this.last = last;
    if (this.state() === 'failed') this.state.set('loading');
    try {
      do {
        const [added, known] = [await this.request(++page), rows.size];
        if (run !== this.run) return;
        for (const row of added) rows.set(this.idOf(row), row);
        // A backend that knows no pages answers the same each time.
        goesOn = added.length >= this.full && rows.size > known;
      } while (goesOn && page < last);
    } catch {
      if (run === this.run) this.state.set('failed');
      return;
    }
    this.changes = null;
    this.pages = page;
    this.isStale = changes.length > 0;
    this.rows.set(changes.reduce<readonly T[]>((all, change) => change(all), [...rows.values()]));
    this.state.set(goesOn ? 'more' : 'complete');
  }
}

import { DATABASE, type PersistedCollections, randomId } from './persisted-collections';

/** A record as it is stored. */
export type Stored<T> = T & { _id: string };
/** Some fields of a record, at any depth; a list counts as one value. */
export type Patch<T> = T extends readonly unknown[] ? T : T extends object ? { [K in keyof T]?: Patch<T[K]> } : T;
type Test<T> = (record: Stored<T>) => boolean;

interface Selection<T> {
  /** The largest comes first, or the smallest when `ascending`. */
  orderBy?: (record: Stored<T>) => number | string;
  ascending?: boolean;
  limit?: number;
  /** Counted from 0, `limit` records each. */
  page?: number;
}

/** Changes that come within this time are saved together. */
const SAVE_AFTER_MS = 200;

/**
 * A collection of JSON records, read from its saved copy when it is first used and kept in memory from
 * then on. Answers are copies. A storage that fails is nobody's error: the cache then ends with the page.
 *
 * Other tabs may have the same collection open. So a change is a step that is kept until it is saved,
 * and repeated on top of what another tab saved in the meantime: it must do the same each time.
 */
export class Collection<T extends object> {
  private records: Stored<T>[] = [];
  private unsaved: ((records: Stored<T>[]) => unknown)[] = [];
  private revision?: string | null;
  private loaded?: Promise<void>;
  private timer?: ReturnType<typeof setTimeout>;
  private readonly tabs: BroadcastChannel;

  constructor(private readonly name: string, private readonly persisted: PersistedCollections) {
    this.tabs = new BroadcastChannel(`${DATABASE}/${name}`);
    this.tabs.onmessage = () => this.loaded = undefined;
    // A page that is hidden may not run again.
    document.addEventListener('visibilitychange', () => {
      if (document.hidden && this.timer) void this.written();
    });
  }

  async find(test: Test<T> = () => true, { orderBy, ascending, limit = Infinity, page = 0 }: Selection<T> = {}): Promise<Stored<T>[]> {
    await this.load();
    const found = this.records.filter(test);
    if (orderBy) found.sort((a, b) => (orderBy(a) < orderBy(b) ? 1 : orderBy(a) > orderBy(b) ? -1 : 0) * (ascending ? -1 : 1));
    const start = page ? page * limit : 0;
    return copy(found.slice(start, start + limit));
  }

  async first(test?: Test<T>): Promise<Stored<T> | null> {
    return (await this.find(test, { limit: 1 }))[0] ?? null;
  }

  insert(...records: T[]): Promise<void> {
    const added = records.map(stored);
    return this.change(all => void all.push(...copy(added)));
  }

  /** Merges the patch into every matching record. */
  update(test: Test<T>, patch: Patch<T>): Promise<void> {
    const fields = copy(patch);
    return this.change(all => all.filter(test).forEach(record => merge(record, fields)));
  }

  remove(test: Test<T>): Promise<void> {
    return this.change(all => void all.splice(0, all.length, ...all.filter(record => !test(record))));
  }

  /** Leaves exactly these records. */
  replace(...records: T[]): Promise<void> {
    const all = records.map(stored);
    return this.change(old => void old.splice(0, old.length, ...copy(all)));
  }

  /** Several steps as one: no other change comes between them. Answers what the step does. */
  async change<R>(step: (records: Stored<T>[]) => R): Promise<R> {
    await this.load();
    const answer = step(this.records);
    this.unsaved.push(step);
    this.timer ??= setTimeout(() => void this.written(), SAVE_AFTER_MS);
    return answer === undefined ? answer : copy(answer);
  }

  /** Ends when every change made so far is saved, or cannot be. */
  async written(): Promise<void> {
    clearTimeout(this.timer);
    this.timer = undefined;
    await this.alone(async () => {
      if (!this.unsaved.length) return;
      await this.refresh();
      const steps = this.unsaved.length;
      try {
        this.revision = await this.persisted.write(this.name, this.records);
      } finally {
        this.unsaved.splice(0, steps);
      }
      this.tabs.postMessage('saved');
    });
  }

  /** Empties the collection and deletes its saved copy. */
  async drop(): Promise<void> {
    await this.alone(async () => {
      this.records = [];
      this.unsaved = [];
      await this.persisted.delete(this.name);
      this.revision = null;
      this.tabs.postMessage('dropped');
    });
  }

  private load(): Promise<void> {
    return this.loaded ??= this.alone(() => this.refresh());
  }

  private async refresh(): Promise<void> {
    const saved = await this.persisted.read(this.name, this.revision);
    if (!saved) return;
    const records = saved.records as Stored<T>[];
    for (const step of this.unsaved) step(records);
    this.records = records;
    this.revision = saved.revision;
  }

  /** Reading and writing the saved copy is one tab's turn at a time. */
  private async alone(work: () => Promise<void>): Promise<void> {
    // Without a secure context there are no locks, but no encryption either, so nothing is saved.
    const turn = navigator.locks ? navigator.locks.request(`${DATABASE}/${this.name}`, work) : work();
    await turn.catch(() => undefined);
  }
}

/** Records are JSON: what a caller's object holds beyond that is left out. */
export function copy<T>(value: T): T {
  return JSON.parse(JSON.stringify(value));
}

export function stored<T extends object>(record: T): Stored<T> {
  return { _id: randomId(), ...copy(record) };
}

/** Objects merge field by field, any other value replaces the old one. Null doesn't replace an object. */
export function merge(target: object, patch: object): void {
  const fields = target as Record<string, unknown>;
  for (const [name, value] of Object.entries(patch)) {
    // Only own fields: the name may be "__proto__".
    const old = Object.hasOwn(fields, name) ? fields[name] : undefined;
    if (isPlain(old) && isPlain(value)) merge(old, value);
    else if (!(isPlain(old) && value === null)) fields[name] = copy(value);
  }
}

const isPlain = (value: unknown): value is object => typeof value === 'object' && value !== null && !Array.isArray(value);

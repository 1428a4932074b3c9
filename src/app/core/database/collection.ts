import { DATABASE, newId, type PersistedCollections } from './persisted-collections';

/** A record as it is stored. */
export type Stored<T> = T & { _id: string };
/** Some fields of a record, at any depth; a list counts as one value. */
export type Patch<T> = T extends readonly unknown[] ? T : T extends object ? { [K in keyof T]?: Patch<T[K]> } : T;
type Test<T> = (record: Stored<T>) => boolean;
type Records<T> = readonly Stored<T>[];
type Step<T> = (records: Records<T>) => Records<T>;

interface Selection<T> {
  /** The largest comes first, or the smallest when `ascending`. */
  orderBy?: (record: Stored<T>) => number | string;
  ascending?: boolean;
  limit?: number;
  /** Counted from 0, `limit` records each. */
  page?: number;
}

/** Changes that come within this time are saved together. Short, since the app may reload itself at any time. */
const SAVE_AFTER_MS = 20;

/**
 * A collection of JSON records, read from its saved copy when it is first used and kept in memory from
 * then on. A storage that fails is nobody's error: the cache then ends with the page.
 *
 * Stored records are never changed, only replaced. So a save finds what differs by comparing references,
 * and writes just the blocks concerned: one new message doesn't cost the whole history.
 *
 * Other tabs may have the same collection open. A change is therefore a step from old records to new
 * ones, kept until it is saved and repeated on top of what another tab saved in the meantime.
 */
export class Collection<T extends object> {
  private records: Records<T> = [];
  private unsaved: Step<T>[] = [];
  /** The saved blocks as this tab knows them. What can't be read has no records. */
  private saved = new Map<string, { revision: string; records: Records<T> | null }>();
  private loaded?: Promise<void>;
  private timer?: ReturnType<typeof setTimeout>;
  private drops = 0;
  private readonly tabs: BroadcastChannel;

  constructor(private readonly name: string, private readonly persisted: PersistedCollections) {
    this.tabs = new BroadcastChannel(`${DATABASE}/${name}`);
    this.tabs.onmessage = () => this.loaded = undefined;
    // A page that is hidden may not run again.
    document.addEventListener('visibilitychange', () => {
      if (document.hidden && this.timer) void this.written();
    });
  }

  /** Answers copies. */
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

  /** Merges the patch into every matching record. */
  update(test: Test<T>, patch: Patch<T>): Promise<void> {
    const fields = copy(patch);
    return this.change(all => all.map(record => test(record) ? merged(record, fields) : record));
  }

  /** Changes the matching record, or adds a new one. */
  async put(test: Test<T>, record: T, change: (known: Stored<T>, record: Stored<T>) => Stored<T>): Promise<void> {
    const added = stored(record);
    await this.change(all => all.some(test) ? all.map(known => test(known) ? change(known, added) : known) : [...all, added]);
  }

  remove(test: Test<T>): Promise<void> {
    return this.change(all => all.filter(record => !test(record)));
  }

  /** Leaves exactly these records. */
  replace(...records: T[]): Promise<void> {
    const all = records.map(stored);
    return this.change(() => all);
  }

  /** The step must do the same when it is repeated. */
  async change(step: Step<T>): Promise<void> {
    await this.load();
    this.records = step(this.records);
    this.unsaved.push(step);
    this.timer ??= setTimeout(() => void this.written(), SAVE_AFTER_MS);
  }

  /** Stores what is fetched, unless the user who asked for it has signed out meanwhile. */
  async fill<A>(fetch: () => Promise<A>, step: (answer: A) => Step<T>): Promise<void> {
    const drops = this.drops;
    const answer = await fetch();
    if (drops === this.drops) await this.change(step(answer));
  }

  /** Ends when every change made so far is saved, or can't be. */
  async written(): Promise<void> {
    clearTimeout(this.timer);
    this.timer = undefined;
    await this.alone(async () => {
      if (!this.unsaved.length) return;
      await this.refresh();
      const steps = this.unsaved.length;
      try {
        await this.save(Map.groupBy(this.records, blockOf));
      } finally {
        this.unsaved.splice(0, steps);
      }
      this.tabs.postMessage('saved');
    });
  }

  /** Empties the collection and deletes its saved copy. */
  async drop(): Promise<void> {
    this.drops++;
    await this.alone(async () => {
      this.records = [];
      this.unsaved = [];
      this.saved.clear();
      await this.persisted.delete(this.name);
      this.tabs.postMessage('dropped');
    });
  }

  private load(): Promise<void> {
    return this.loaded ??= this.alone(() => this.refresh());
  }

  private async refresh(): Promise<void> {
    const revisions = await this.persisted.revisions(this.name);
    const saved: typeof this.saved = new Map();
    // One after another: a long history leaves the screen time to answer in between.
    for (const [name, revision] of revisions) {
      const known = this.saved.get(name);
      const records = known?.revision === revision ? known.records : await this.persisted.read(this.name, name, revision);
      saved.set(name, { revision, records: records as Records<T> | null });
    }
    if (saved.size === this.saved.size && [...saved].every(([name, { revision }]) => revision === this.saved.get(name)?.revision)) return;
    this.saved = saved;
    const records = [...saved.values()].flatMap(block => block.records ?? []).sort((a, b) => a._id < b._id ? -1 : 1);
    this.records = this.unsaved.reduce<Records<T>>((all, step) => step(all), records);
  }

  private async save(blocks: Map<string, Records<T>>): Promise<void> {
    const changed = [...new Set([...this.saved.keys(), ...blocks.keys()])]
      .map(name => ({ name, revision: this.saved.get(name)?.revision, records: blocks.get(name) ?? [] }))
      .filter(({ name, records }) => !isSame(records, this.saved.get(name)?.records));
    const revisions = await this.persisted.write(this.name, changed);
    for (const { name, records } of changed) {
      const revision = revisions.get(name);
      if (revision) this.saved.set(name, { revision, records });
      else this.saved.delete(name);
    }
  }

  /** Reading and writing the saved copy is one tab's turn at a time. */
  private async alone(work: () => Promise<void>): Promise<void> {
    // Without a secure context there are no locks, but no encryption either, so nothing is saved.
    const turn = navigator.locks ? navigator.locks.request(`${DATABASE}/${this.name}`, work) : work();
    await turn.catch(() => undefined);
  }
}

/** Ids end in a random character, which spreads the records over 36 blocks. */
const blockOf = ({ _id }: { _id: string }) => _id.slice(-1);

const isSame = (one: readonly unknown[], other?: readonly unknown[] | null) =>
  one.length === other?.length && one.every((record, index) => record === other[index]);

/** Records are JSON: what a caller's object holds beyond that is left out. */
export function copy<T>(value: T): T {
  return JSON.parse(JSON.stringify(value));
}

export function stored<T extends object>(record: T): Stored<T> {
  return { _id: newId(), ...copy(record) };
}

/** Objects merge field by field, any other value replaces the old one. Null doesn't replace an object. */
export function merged<T extends object>(record: T, patch: object): T {
  const fields = new Map<string, unknown>(Object.entries(record));
  for (const [name, value] of Object.entries(patch)) {
    const old = fields.get(name);
    if (isPlain(old) && isPlain(value)) fields.set(name, merged(old, value));
    else if (!isPlain(old) || value !== null) fields.set(name, value);
  }
  return Object.fromEntries(fields) as T;
}

const isPlain = (value: unknown): value is object => typeof value === 'object' && value !== null && !Array.isArray(value);

import { Service } from '@angular/core';
import { type IDBPDatabase, openDB } from 'idb';
import type { StoredValues } from './stored-values';

const STORE = 'keyvaluepairs';

/** The app's own small persistent state: JSON values by key. A key that is not set reads as null. */
@Service()
export class KeyValueStore {
  private readonly database: Promise<IDBPDatabase> = openDB('__drovantedb', 1, {
    upgrade: database => void database.createObjectStore(STORE),
  });
  /** Changes of a record run one after another, so that none is lost. */
  private lastUpdate: Promise<unknown> = Promise.resolve();

  async get<K extends keyof StoredValues>(key: K): Promise<StoredValues[K] | null> {
    return (await (await this.database).get(STORE, key)) ?? null;
  }

  async set<K extends keyof StoredValues>(key: K, value: StoredValues[K] | null): Promise<void> {
    await (await this.database).put(STORE, value, key);
  }

  async remove(key: keyof StoredValues): Promise<void> {
    await (await this.database).delete(STORE, key);
  }

  async clear(): Promise<void> {
    await (await this.database).clear(STORE);
  }

  /** Reads, changes and writes a value back; answers what was written. */
  update<K extends keyof StoredValues>(key: K, change: (value: StoredValues[K] | null) => StoredValues[K]): Promise<StoredValues[K]> {
    const update = this.lastUpdate.then(async () => {
      const value = change(await this.get(key));
      await this.set(key, value);
      return value;
    });
    this.lastUpdate = update.catch(() => undefined);
    return update;
  }
}

import { Service } from '@angular/core';
import { type IDBPDatabase, openDB } from 'idb';
import type { StoredValues } from './stored-values';

const STORE = 'keyvaluepairs';

/** The app's own small persistent state: JSON values by key. A key that is not set reads as null. */
@Service()
export class KeyValueStore {
  private database = this.open();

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

  /** Reads, changes and writes a value back as one step, so that no change is lost; answers what was written. */
  async update<K extends keyof StoredValues>(key: K, change: (value: StoredValues[K] | null) => StoredValues[K]): Promise<StoredValues[K]> {
    const { store, done } = (await this.database).transaction(STORE, 'readwrite');
    const value = change((await store.get(key)) ?? null);
    await Promise.all([store.put(value, key), done]);
    return value;
  }

  private open(): Promise<IDBPDatabase> {
    return openDB('__drovantedb', 1, {
      upgrade: database => void database.createObjectStore(STORE),
      // Some web views drop the connection while the app is in the background.
      terminated: () => this.database = this.open(),
    });
  }
}

import { Service } from '@angular/core';
import type { IDBPDatabase } from 'idb';
import { openStorage, STORE } from './storage-connection';
import type { StoredValues } from './stored-values';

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

  private async open(): Promise<IDBPDatabase> {
    const database = await openStorage();
    // Some web views drop the connection while the app is in the background.
    database.addEventListener('close', () => this.database = this.open());
    return database;
  }
}

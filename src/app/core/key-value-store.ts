import { Service } from '@angular/core';
import type { IDBPDatabase } from 'idb';
import { openStorage, STORE } from './storage-connection';
import type { StoredValues } from './stored-values';

/**
 * The app's own small persistent state: JSON values by key. A key that is not set reads as null. Where the browser
 * forbids its storage, nothing is set at the start, and values last as long as the page.
 */
@Service()
export class KeyValueStore {
  private database: Promise<IDBPDatabase | null> = this.open().catch(() => null);
  private memory: { [K in keyof StoredValues]?: StoredValues[K] | null } = {};

  async get<K extends keyof StoredValues>(key: K): Promise<StoredValues[K] | null> {
    const database = await this.database;
    return (database ? await database.get(STORE, key) : this.memory[key]) ?? null;
  }

  async set<K extends keyof StoredValues>(key: K, value: StoredValues[K] | null): Promise<void> {
    const database = await this.database;
    if (database) await database.put(STORE, value, key);
    else this.memory[key] = value;
  }

  async remove(key: keyof StoredValues): Promise<void> {
    const database = await this.database;
    if (database) await database.delete(STORE, key);
    else delete this.memory[key];
  }

  async clear(): Promise<void> {
    const database = await this.database;
    if (database) await database.clear(STORE);
    else this.memory = {};
  }

  /** Reads, changes and writes a value back as one step, so that no change is lost; answers what was written. */
  async update<K extends keyof StoredValues>(key: K, change: (value: StoredValues[K] | null) => StoredValues[K]): Promise<StoredValues[K]> {
    const database = await this.database;
    if (!database) return this.memory[key] = change(this.memory[key] ?? null);
    const { store, done } = database.transaction(STORE, 'readwrite');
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

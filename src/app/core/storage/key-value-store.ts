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
  private database = this.open();
  /** What this page has read and written: all there is without a database. */
  private memory: { [K in keyof StoredValues]?: StoredValues[K] | null } = {};
  private readonly loss = Promise.withResolvers<void>();
  /** Done when the browser has taken the storage away from this page. Only the next one gets it back. */
  readonly lost = this.loss.promise;

  async get<K extends keyof StoredValues>(key: K): Promise<StoredValues[K] | null> {
    const database = await this.database;
    const value = database ? await database.get(STORE, key) : this.memory[key];
    return this.memory[key] = value ?? null;
  }

  async set<K extends keyof StoredValues>(key: K, value: StoredValues[K] | null): Promise<void> {
    const database = await this.database;
    if (database) await database.put(STORE, value, key);
    this.memory[key] = value;
  }

  async remove(key: keyof StoredValues): Promise<void> {
    const database = await this.database;
    if (database) await database.delete(STORE, key);
    delete this.memory[key];
  }

  async clear(): Promise<void> {
    const database = await this.database;
    if (database) await database.clear(STORE);
    this.memory = {};
  }

  private async open(): Promise<IDBPDatabase | null> {
    const database = await openStorage().catch(() => null);
    // Some web views drop the connection while the app is in the background, and may refuse another one.
    database?.addEventListener('close', () => {
      this.database = this.open();
      void this.database.then(again => again || this.loss.resolve());
    });
    return database;
  }
}

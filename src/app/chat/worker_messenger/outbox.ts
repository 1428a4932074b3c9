import { type IDBPDatabase, openDB } from 'idb';
import type { ChatItem } from '../messenger-content/chat-item';
import type { Queued } from './messages';

const STORE = 'outgoing';

/** Async, since a browser that forbids its storage throws already when it is asked. */
const open = async (): Promise<IDBPDatabase> => openDB('drovo-messenger', 1, {
  upgrade: database => void database.createObjectStore(STORE, { keyPath: 'localToken' }),
});

/** A picture that the backend has not taken. The page sends it, when its user tries again. */
export interface KeptPicture extends Pick<Queued, 'localToken' | 'userId'> {
  item: ChatItem;
  picture: Blob;
}

/** The saved copy of the queue, with pictures beside it. A storage that fails leaves the queue to the worker's memory. */
export class Outbox {
  private readonly database: Promise<IDBPDatabase | null> = open().catch(() => null);
  /** By local token: what has been saved for sure. */
  private readonly saved = new Set<string>();

  /** The user's messages in their order; those of anybody else are deleted. */
  async read(userId: number): Promise<Queued[]> {
    const all = await this.all();
    for (const message of all) {
      if (message.userId === userId) this.saved.add(message.localToken);
      else await this.remove(message);
    }
    return all.filter(message => 'order' in message).filter(message => message.userId === userId).sort((a, b) => a.order - b.order);
  }

  async pictures(): Promise<KeptPicture[]> {
    return (await this.all()).filter(message => 'picture' in message);
  }

  private async all(): Promise<(Queued | KeptPicture)[]> {
    return await this.database.then(database => database?.getAll(STORE)).catch(() => null) ?? [];
  }

  save(message: Queued | KeptPicture): Promise<void> {
    return this.write(async database => {
      // Waits for the write, not for the disk: a power cut is no reload.
      const transaction = database.transaction(STORE, 'readwrite', { durability: 'relaxed' });
      void transaction.store.put(message);
      // With this the browser has all of it, and the write outlives a page that closes at this moment.
      transaction.commit();
      await transaction.done;
      this.saved.add(message.localToken);
    });
  }

  /** Each tab has the whole queue: another one may have brought this message to the backend. */
  async wasSentElsewhere({ localToken }: Queued): Promise<boolean> {
    if (!this.saved.has(localToken)) return false;
    const found: Queued | null | undefined = await this.database.then(database => database!.get(STORE, localToken)).catch(() => null);
    return found === undefined || found?.state === 'stored';
  }

  remove({ localToken }: Pick<Queued, 'localToken'>): Promise<void> {
    return this.write(database => database.delete(STORE, localToken));
  }

  /** Pictures are kept only once they were refused. */
  async removeRefused(): Promise<void> {
    for (const message of await this.all()) if ('picture' in message || message.state === 'refused') await this.remove(message);
  }

  clear(): Promise<void> {
    return this.write(database => database.clear(STORE));
  }

  async close(): Promise<void> {
    (await this.database)?.close();
  }

  private async write(change: (database: IDBPDatabase) => Promise<unknown>): Promise<void> {
    const database = await this.database;
    if (database) await change(database).catch(() => undefined);
  }
}

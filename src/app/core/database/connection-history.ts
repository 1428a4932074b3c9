import { inject, Service } from '@angular/core';
import type { ConnectionRecord, UserSummary } from '@contract/records';
import type { NotificationsReply } from '@contract/replies';
import { ApiNotifications } from '../requests/api-notifications';
import type { CachedConnection } from './cached-records';
import { type Patch, type Stored, stored } from './collection';
import { DocumentStore } from './document-store';

const PAGE = 20;

/** An entry of the history with the key under which it is stored here. */
export type ConnectionEntry = Stored<ConnectionRecord>;

/** Past, cancelled and missed connections. The server's entries are fetched once and then kept. */
@Service()
export class ConnectionHistory {
  private readonly connections = inject(DocumentStore).collection('connections');
  private readonly api = inject(ApiNotifications);
  private syncing: Promise<unknown> = Promise.resolve();

  /** Fetches what is newer than the newest stored entry; answers the new entries. */
  syncConnections = (): Promise<ConnectionEntry[]> =>
    this.sync(async () => this.api.syncConnections(await this.edge('newest')));

  /** Fetches what is older than the oldest stored entry; answers the new entries. */
  syncConnectionsEarlier = (): Promise<ConnectionEntry[]> =>
    this.sync(async () => this.api.syncConnectionsEarlier(await this.edge('oldest')));

  /** What another device has added to an entry meanwhile, such as its rating; answers the entry as it is stored then. */
  reread = async ({ _id, time_token }: ConnectionEntry): Promise<ConnectionEntry | null> => {
    const { notifications } = await this.api.syncConnectionsEarlier(time_token + 1);
    const fresh = notifications.find(other => other.time_token === time_token);
    if (fresh) await this.update(_id, { transaction_history: fresh.transaction_history });
    const known = await this.connections.first(connection => connection._id === _id);
    return known && entry(known);
  };

  getConnections = (): Promise<ConnectionEntry[]> => this.getMoreConnections(0);

  /** Newest first, 20 a page, counted from 0. */
  getMoreConnections = async (page: number): Promise<ConnectionEntry[]> =>
    (await this.connections.find(undefined, { orderBy: token, limit: PAGE, page })).map(entry);

  updateWasReadOfCanceledConnection = (_id: string): Promise<void> => this.update(_id, { connection_canceled_was_read: true });

  updateTransactionHistoryRating = (_transactionId: number, stars: number, _id: string): Promise<void> =>
    this.update(_id, { transaction_history: { rating: { value: stars } } });

  updateTransactionHistoryTip = (_transactionId: number, tip: number, _id: string): Promise<void> =>
    this.update(_id, { transaction_history: { tip } });

  /** Changes the user's record wherever it is shown. */
  updateUser = async (id: number, fields: Partial<UserSummary>): Promise<void> => {
    await this.connections.update(({ content }) => content.user?.id === id, { content: { user: fields } });
    await this.connections.update(({ content }) => content.sender?.id === id, { content: { sender: fields } });
  };

  clearCallHistory = (): Promise<void> => this.connections.replace();

  /** One after the other: each begins where the one before has come to. */
  private sync(fetch: () => Promise<NotificationsReply<ConnectionRecord>>): Promise<ConnectionEntry[]> {
    const run = this.syncing.then(() => this.fetch(fetch));
    this.syncing = run.catch(() => undefined);
    return run;
  }

  private async fetch(fetch: () => Promise<NotificationsReply<ConnectionRecord>>): Promise<ConnectionEntry[]> {
    const ids = new Set<string>();
    await this.connections.fill(fetch, ({ notifications }) => {
      const received = notifications.map(content => stored<CachedConnection>({ token_id: content.time_token, content }));
      for (const { _id } of received) ids.add(_id);
      return (all) => {
        // Another tab may have fetched the same entries.
        const known = new Set(all.map(token));
        return [...all, ...received.filter(({ token_id }) => !known.has(token_id))];
      };
    });
    return (await this.connections.find(({ _id }) => ids.has(_id))).map(entry);
  }

  /** The time token of the newest or oldest entry; 0 when there is none. */
  private async edge(end: 'newest' | 'oldest'): Promise<number> {
    const [last] = await this.connections.find(undefined, { orderBy: token, ascending: end === 'oldest', limit: 1 });
    return last?.token_id ?? 0;
  }

  private update(_id: string, content: Patch<ConnectionRecord>): Promise<void> {
    return this.connections.update(connection => connection._id === _id, { content });
  }
}

const token = (connection: CachedConnection) => connection.token_id;
const entry = ({ _id, content }: Stored<CachedConnection>): ConnectionEntry => ({ ...content, _id });

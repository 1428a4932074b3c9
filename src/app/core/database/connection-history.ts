import { inject, Service } from '@angular/core';
import type { ConnectionRecord, UserSummary } from '@contract/records';
import type { NotificationsReply } from '@contract/replies';
import { ageOf } from '../language/age';
import { ApiNotifications } from '../requests/api-notifications';
import type { CachedConnection } from './cached-records';
import { merged, type Patch, type Stored, stored } from './collection';
import { DocumentStore } from './document-store';

const PAGE = 20;
/** The server writes the age as a text, which is right for so long. */
const FRESH_MS = 60_000;

/** An entry of the history with the key under which it is stored here. */
export type ConnectionEntry = Stored<ConnectionRecord>;

/** Past, cancelled and missed connections, for the time until the server answers. */
@Service()
export class ConnectionHistory {
  private readonly connections = inject(DocumentStore).collection('connections');
  private readonly api = inject(ApiNotifications);
  private syncing: Promise<unknown> = Promise.resolve();

  /** Fetches what is newer than the newest stored entry; answers the new entries. */
  syncConnections = (): Promise<ConnectionEntry[]> => this.sync(async () => {
    const newest = await this.edge('newest');
    const received = await this.fetch(() => this.api.syncConnections(newest));
    return received.filter(({ time_token }) => time_token > newest);
  });

  /**
   * Fetches what is older than this time token, or than the oldest stored entry, and answers it, newest first. It takes the
   * place of what was stored of its time: entries grow old, and other devices rate and delete them.
   */
  syncConnectionsEarlier = (token?: number): Promise<ConnectionEntry[]> => this.sync(async () => {
    const before = token ?? await this.edge('oldest');
    return this.fetch(() => this.api.syncConnectionsEarlier(before), before);
  });

  /** The entry as it is by now; nothing when it was deleted. */
  reread = async ({ _id, time_token }: ConnectionEntry): Promise<ConnectionEntry | null> => {
    await this.syncConnectionsEarlier(time_token + 1);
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
  private sync(step: () => Promise<ConnectionEntry[]>): Promise<ConnectionEntry[]> {
    const run = this.syncing.then(step);
    this.syncing = run.catch(() => undefined);
    return run;
  }

  /** The answer is complete from its oldest entry up to `before`. */
  private async fetch(request: () => Promise<NotificationsReply<ConnectionRecord>>, before = 0): Promise<ConnectionEntry[]> {
    const tokens = new Set<number>();
    await this.connections.fill(request, ({ notifications }) => {
      const heard = Date.now();
      const received = notifications.map(content => stored<CachedConnection>({ token_id: content.time_token, content, heard }));
      for (const { token_id } of received) tokens.add(token_id);
      const oldest = tokens.size ? Math.min(...tokens) : 0;
      return all => {
        const known = new Map(all.map(connection => [connection.token_id, connection]));
        return [
          ...all.filter(({ token_id }) => !tokens.has(token_id) && (token_id < oldest || token_id >= before)),
          ...received.map((connection) => {
            const old = known.get(connection.token_id);
            return old ? { ...merged(old, connection), _id: old._id } : connection;
          }),
        ];
      };
    });
    return (await this.connections.find(({ token_id }) => tokens.has(token_id), { orderBy: token })).map(entry);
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
const entry = ({ _id, content, heard }: Stored<CachedConnection>): ConnectionEntry =>
  ({ ...content, _id, ago: Date.now() - heard < FRESH_MS ? content.ago : ageOf(content) });

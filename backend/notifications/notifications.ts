// What happened to a user while they looked elsewhere: the notification list and the history of calls and jobs.
import type { ConnectionRecord, NotificationType, UserSummary } from '../../contract/records.ts';
import type { ConnectionType } from '../../contract/words.ts';
import { connections } from '../connections/connections.ts';
import { type PaidConnection, paidConnections, transactionRecord } from '../connections/paid-connections.ts';
import { promoStories } from '../promo/promo-stories.ts';
import { otherPerson, pageOf, refusal, summaryOf } from '../server/answers.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { ago, DAY_MS } from '../server/time.ts';
import type { Person } from '../town/town.ts';
import { toDollars } from '../wallet/ledger.ts';
import { isPushKind, push } from './pushes.ts';

interface Notice {
  /** Grows with time and is never given twice. */
  token: number;
  type: NotificationType;
  /** Whom it is about to tell; of a cancelled connection, who asked for it. */
  user: number;
  /** Who caused it: the paying client; of a cancelled connection, who was asked. */
  sender: number;
  /** ms */
  at: number;
  readBy: Set<number>;
  /** Gone from the lists of these users. */
  clearedFromNotifications: Set<number>;
  clearedFromHistory: Set<number>;
  connectionType?: ConnectionType;
  /** Nobody when the request rang until its end. */
  canceledBy?: number | undefined;
  transaction?: number;
}

type News = Pick<Notice, 'type' | 'user' | 'sender'> & Partial<Notice>;

const HISTORY: readonly NotificationType[] = ['connection-cancel', 'payment-video', 'payment-location'];

export class Notices {
  private readonly list: Notice[] = [];

  add(news: News): Notice {
    const at = news.at ?? Date.now();
    const token = Math.max(at, (this.list.at(-1)?.token ?? 0) + 1);
    const notice = {
      token, at, readBy: new Set<number>(), clearedFromNotifications: new Set<number>(), clearedFromHistory: new Set<number>(), ...news,
    };
    this.list.push(notice);
    return notice;
  }

  /** Newest first. */
  notifications(userId: number): Notice[] {
    return this.list.filter(notice => isNewsFor(userId, notice) && !notice.clearedFromNotifications.has(userId)).reverse();
  }

  unread(userId: number): number {
    return this.notifications(userId).filter(notice => !notice.readBy.has(userId)).length;
  }

  /** Newest first. */
  history(userId: number): Notice[] {
    return this.list.filter(notice => HISTORY.includes(notice.type) && [notice.user, notice.sender].includes(userId)
      && !notice.clearedFromHistory.has(userId)).reverse();
  }
}

/** One's own deeds are no news. Of a cancelled connection only the call that somebody missed is. */
function isNewsFor(userId: number, notice: Notice): boolean {
  return notice.type === 'connection-cancel' ? notice.sender === userId && notice.canceledBy !== userId : notice.user === userId;
}

export const notices = ofTown(town => {
  const known = new Notices();
  const id = (nick: string): number | undefined => town.byNick(nick)?.id;
  const past = (type: NotificationType, user: string, sender: string, days: number, more: Partial<Notice> = {}): News[] => {
    const [to, from] = [id(user), id(sender)];
    return to && from ? [{ type, user: to, sender: from, at: Date.now() - days * DAY_MS, ...more }] : [];
  };
  const news = [
    ...paidConnections(town).list.map(connection => paymentNews(connection)),
    ...past('connection-cancel', 'zoe', 'bartek', 1.2, { connectionType: 'video', canceledBy: id('zoe') }),
    ...past('favourite-add', 'bartek', 'zoe', 7.9),
    ...past('profile-picture', 'zoe', 'kenji', 2.5),
    ...past('promo-video', 'zoe', 'bartek', 0.9),
    ...past('status-online', 'zoe', 'amara', 0.1),
  ];
  for (const each of news.sort((a, b) => a.at! - b.at!)) {
    const notice = known.add(each);
    if (Date.now() - notice.at > 2 * DAY_MS) notice.readBy = new Set([notice.user, notice.sender]);
  }
  return known;
});

const paymentNews = (connection: PaidConnection): News => ({
  type: connection.type, user: connection.drovante, sender: connection.client, at: connection.at, transaction: connection.id,
  connectionType: connection.type === 'payment-video' ? 'video' : 'location',
});

/** High fives for one's stories count until they were looked at. */
const unread = ({ town }: Backend, userId: number): number => notices(town).unread(userId) + promoStories(town).newVotes(userId);

export const tellUnread = (backend: Backend, userId: number): void =>
  backend.hub.toUser(userId, 'new_notification', {});

/** Keeps the notice and tells the apps of those whom it concerns. */
export function notify(backend: Backend, news: News): void {
  const notice = notices(backend.town).add(news);
  for (const userId of [notice.user, notice.sender]) {
    if (isNewsFor(userId, notice)) tellUnread(backend, userId);
  }
  const sender = backend.town.people.get(news.sender);
  if (sender && isPushKind(news.type)) push(backend, news.type, sender, news.user);
}

export const notifyOfPayment = (backend: Backend, connection: PaidConnection): void => notify(backend, paymentNews(connection));

const PAGE = 20;

export function notifications(backend: Backend): void {
  const known = (): Notices => notices(backend.town);
  backend.people.addOwnFacts(me => ({ notificationCounter: unread(backend, me.id) }));

  const party = (userId: number): UserSummary => {
    const { id, nick, path_thumbnail, verified } = summaryOf(backend, userId);
    return { id, nick, path_thumbnail, verified };
  };
  const payment = (connection: PaidConnection): ConnectionRecord['transaction_history'] => {
    const { id, connection_time, value, tip, rating } = transactionRecord(backend, connection);
    return { id, connection_time, value, tip, rating, sender: party(connection.client) };
  };
  const record = (me: Person, notice: Notice): ConnectionRecord => {
    const connection = notice.transaction === undefined ? undefined : paidConnections(backend.town).find(notice.transaction);
    // A request that rang until its end was given up by the other side, whoever looks.
    const canceledBy = notice.type !== 'connection-cancel' ? null
      : notice.canceledBy ?? (notice.user === me.id ? notice.sender : notice.user);
    return {
      type: notice.type,
      user: party(notice.user),
      sender: party(notice.sender),
      time_token: notice.token,
      was_read: notice.readBy.has(notice.user) || !isNewsFor(notice.user, notice),
      was_read_by_sender: notice.readBy.has(notice.sender) || !isNewsFor(notice.sender, notice),
      ...(notice.connectionType && { connection_type: notice.connectionType }),
      connection_canceled_by: canceledBy ? party(canceledBy) : null,
      transaction_history: connection ? payment(connection) : null,
      ...(connection && { price: toDollars(connection.cents) }),
      ago: ago(notice.at),
    };
  };
  const records = (me: Person, list: Notice[]) => ({ notifications: list.map(notice => record(me, notice)) });

  backend.route('GET /user/notification/counter', ({ me }) => ({ counter: unread(backend, me.id) }));
  backend.route('GET /user/notification', ({ me }) => records(me, known().notifications(me.id)));
  backend.route('GET /user/notification/paginated', ({ me, query }) => {
    const list = known().notifications(me.id);
    if (query['readed'] === '1') {
      const [oldest, newest] = [Number(query['oldest'] ?? 0), Number(query['newest'] ?? Infinity)];
      for (const notice of list) if (notice.token >= oldest && notice.token <= newest) notice.readBy.add(me.id);
    }
    return records(me, pageOf(list, query['page'], PAGE));
  });
  backend.route('POST /user/notification/clear', ({ me }) => {
    for (const notice of known().notifications(me.id)) notice.clearedFromNotifications.add(me.id);
  });

  backend.route('GET /user/notification/connection-history/sync/:token', ({ me, params, query }) => {
    const token = Number(params['token']);
    const list = known().history(me.id);
    if (query['direction'] === 'down') return records(me, list.filter(notice => notice.token < token).slice(0, PAGE));
    // An empty store takes the newest and fetches the rest downwards; a filled one must not be left with a gap.
    return records(me, token ? list.filter(notice => notice.token > token) : list.slice(0, PAGE));
  });
  backend.route('GET /user/notification/connection-history/paginated', ({ me, query }) =>
    records(me, pageOf(known().history(me.id), query['page'], PAGE)));
  backend.route('POST /user/notification/connection-history/clear', ({ me }) => {
    for (const notice of known().history(me.id)) notice.clearedFromHistory.add(me.id);
  });

  // A cancelled request: `sender` was asked, `user` had asked. `reverted` says that it rang until its end.
  backend.route('POST /user/notification/', ({ me, query, body }) => {
    const [sender, user] = [Number(body['sender']), Number(body['user'])];
    const connectionType = query['connection-type'];
    if (![sender, user].includes(me.id) || (connectionType !== 'video' && connectionType !== 'location')) {
      throw refusal('This connection is not yours');
    }
    otherPerson(backend, me, sender === me.id ? user : sender);
    // Nobody hears from the other side of a block.
    if (backend.people.areBlocked(sender, user)) return;
    if (!connections(backend.town).tellOnce({ kind: connectionType, client: user, drovante: sender })) return;
    notify(backend, {
      type: 'connection-cancel', sender, user, connectionType, canceledBy: query['reverted'] === '1' ? undefined : me.id,
    });
  });
}

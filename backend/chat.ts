// Conversations as they are kept and read.
import type { ChatGroup, ChatHistoryRow, ChatMessageType, ChatStamp, OfferKind } from '../contract/records.ts';
import { otherPerson, pageOf, summaryOf } from './answers.ts';
import { type Backend, ofTown } from './backend.ts';
import { pastMessages } from './past.ts';
import type { Person } from './town.ts';

export interface StoredMessage {
  id: number;
  /** Grows with time and is never given twice. */
  token: number;
  /** ms */
  at: number;
  from: number;
  to: number;
  type: ChatMessageType;
  /** The text, or the address of a file. */
  content: string;
  /** Dollars sent, or the offered hourly price. */
  value: number | null;
  offer: OfferKind | null;
  mimeType: string | null;
  isRead: boolean;
  /** Who has cleared their history. */
  clearedBy: Set<number>;
}

export class Messages {
  private readonly list: StoredMessage[] = [];

  add(message: Pick<StoredMessage, 'from' | 'to' | 'content'> & Partial<StoredMessage>): StoredMessage {
    const at = message.at ?? Date.now();
    const stored: StoredMessage = {
      at, type: 'chat-message', value: null, offer: null, mimeType: null, isRead: false, clearedBy: new Set(), ...message,
      id: this.list.length + 1, token: Math.max(at, (this.list.at(-1)?.token ?? 0) + 1),
    };
    this.list.push(stored);
    return stored;
  }

  /** Newest first. */
  of(userId: number): StoredMessage[] {
    return this.list.filter(({ from, to, clearedBy }) => (from === userId || to === userId) && !clearedBy.has(userId)).reverse();
  }

  between(userId: number, otherId: number): StoredMessage[] {
    return this.of(userId).filter(({ from, to }) => from === otherId || to === otherId);
  }

  /** With how many people there is something unread. */
  unread(userId: number): number {
    return new Set(this.of(userId).filter(({ to, isRead }) => to === userId && !isRead).map(({ from }) => from)).size;
  }
}

export const messages = ofTown(town => {
  const known = new Messages();
  for (const { from, to, ...message } of pastMessages(town)) known.add({ ...message, from: from.id, to: to.id });
  return known;
});

const PAGE = 20;

/** When a message was stored, on the clock of the one who reads it. */
export function stamp(message: StoredMessage, reader: Person): ChatStamp {
  const system_date = new Date(message.at).toLocaleString('sv-SE', { timeZone: reader.timezone });
  const [year, month, day] = system_date.slice(0, 10).split('-');
  const [date, time] = [`${day}.${month}`, system_date.slice(11, 16)];
  return {
    id: message.id, content: message.content, time_token: message.token, mime_type: message.mimeType,
    time, date, date_long: `${date}.${year}`, dateTime: `${date} @ ${time}`, system_date, systemDateFull: system_date,
    received_by_server: true, received_by_app: message.isRead, received_by_user: message.isRead, make_deal_end_date_time: null,
  };
}

export function chat(backend: Backend): void {
  const known = (): Messages => messages(backend.town);

  const row = (me: Person, message: StoredMessage): ChatHistoryRow => ({
    ...stamp(message, me),
    type: message.type, sender: message.from, receiver: message.to, value: message.value, drovantion_type: message.offer,
    is_read: message.isRead, make_deal_canceled_by: null, make_deal_canceled_at: null,
  });
  const group = (me: Person, message: StoredMessage): ChatGroup => {
    const { system_date, ...at } = stamp(message, me);
    return {
      user: summaryOf(backend, message.from === me.id ? message.to : message.from),
      sender: message.from, receiver: message.to, senderId: message.from, type: message.type,
      // One's own last message is never news.
      is_read: message.isRead || message.from === me.id ? '1' : '0',
      id: at.id, content: at.content, time_token: at.time_token, time: at.time, date: at.date, date_long: at.date_long, dateTime: at.dateTime,
      system_date, created_at: system_date,
    };
  };
  /** The last message of each conversation, newest first. */
  const groups = (me: Person): ChatGroup[] => {
    const seen = new Set<number>();
    return known().of(me.id).filter(({ from, to }) => {
      const other = from === me.id ? to : from;
      return !seen.has(other) && seen.add(other);
    }).map(message => group(me, message));
  };

  backend.route('GET /user/notification/counter/chat', ({ me }) => ({ counter: known().unread(me.id) }));
  backend.route('GET /chat/notifications', ({ me }) => ({ notifications: groups(me).filter(({ is_read }) => is_read === '0') }));
  // Pages count from 0 here.
  backend.route('GET /sync/chat-app/', ({ me, query }) => pageOf(groups(me), Number(query['page'] ?? 0) + 1, PAGE));

  backend.route('POST /sync/chat/:id/0', ({ me, params }) => ({
    chats: known().between(me.id, Number(params['id'])).slice(0, PAGE).map(message => row(me, message)),
  }));
  // Whoever asks reads their own conversation, whatever the second id says.
  backend.route('POST /sync/chat-module-messages/:token/:user/:other', ({ me, params }) =>
    known().between(me.id, Number(params['other'])).filter(({ token }) => token < Number(params['token'])).slice(0, PAGE)
      .map(message => row(me, message)));

  backend.route('GET /chat/readed/:id', ({ me, params }) => {
    for (const message of known().between(me.id, Number(params['id']))) if (message.to === me.id) message.isRead = true;
  });
  backend.route('POST /sync/chat-status/:id', ({ me, params }) => {
    const { id, status, status_title, last_login_at, active_now, is_in_my_favourite } = backend.people.userCard(me, otherPerson(backend, me, params['id']));
    return { id, status, status_title, last_login_at, active_now, is_in_my_favourite };
  });
  backend.route('POST /chat/clear', ({ me }) => {
    for (const message of known().of(me.id)) message.clearedBy.add(me.id);
  });
}

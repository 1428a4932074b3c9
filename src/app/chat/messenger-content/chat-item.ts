import type { MessageBody } from '@contract/messenger';
import { CHAT_MESSAGE_TYPES, type ChatHistoryRow, type ChatMessage } from '@contract/records';
import { chatStamp } from '../shared/time-and-date';
import { wasRead } from '../shared/was-read';

/** A message as the conversation shows it. */
export interface ChatItem extends Omit<ChatHistoryRow, 'id' | 'dateTime' | 'is_read'> {
  is_read: boolean;
  /** The same from the moment when it is written until the backend shows it in the history. */
  key: string;
  /** Absent until the backend has stored it. */
  id?: number;
  isOwn: boolean;
  /** Of own messages on their way. */
  state?: 'waiting' | 'refused';
}

/** The messages of one day, the oldest first. `date` is "DD.MM.YYYY". */
export interface ChatDay {
  date: string;
  items: ShownItem[];
}

/** Messages of one side and one minute stand together: only the last has picture, time and tail. */
export interface ShownItem extends ChatItem {
  isLast: boolean;
}

export function fromHistory(row: ChatHistoryRow, ownId: number): ChatItem {
  const isOwn = row.type === 'send' || (row.type !== 'received' && row.sender === ownId);
  return { ...row, ...chatStamp(row.time_token), is_read: wasRead(row.is_read), isOwn, key: row.local_token ?? `${row.id}` };
}

export function fromDevice(message: ChatMessage, ownId: number): ChatItem {
  const { id, type, sender, receiver, message: content, value, drovantion_type, mime_type, time_token = Date.now(), local_token } = message;
  const isOwn = sender === ownId;
  return {
    id, type, content, isOwn, sender, receiver, value: value ?? null, drovantion_type: drovantion_type ?? null,
    mime_type: mime_type ?? null, time_token, is_read: false, key: (isOwn || !id ? local_token : null) ?? `${id}`,
    ...chatStamp(time_token),
    make_deal_end_date_time: message.make_deal_end_date_time ?? null, make_deal_canceled_by: null, make_deal_canceled_at: null,
  };
}

/** Whether an own message in the history is this one, where nothing names it. */
export const saysTheSame = (item: ChatItem, { type, content, value }: MessageBody): boolean =>
  item.isOwn && item.type === type && item.content === content && Number(item.value) === Number(value);

/** Not every server names at once what it has stored. */
const nameOf = ({ id, key }: ChatItem) => id ?? key;

/** Adds or renews messages. A shown message keeps its key. */
export function merged(known: readonly ChatItem[], items: readonly ChatItem[]): ChatItem[] {
  const byName = new Map(known.map(item => [nameOf(item), item]));
  for (const item of items) byName.set(nameOf(item), { ...item, key: byName.get(nameOf(item))?.key ?? item.key });
  return [...byName.values()].sort((a, b) => a.time_token - b.time_token);
}

/**
 * Adds the newest page. With a gap before it, what is older can't stand beside it: scrolling up loads that again. `asked`
 * stood there when it was asked for: what the page should have of that, and hasn't, was removed.
 */
export function withNewest(known: readonly ChatItem[], page: readonly ChatItem[], asked: readonly ChatItem[]): ChatItem[] {
  const oldest = page.at(-1);
  // What has come live since may begin in the middle of what was missed.
  const hasGap = oldest && !asked.some(({ id }) => id === oldest.id);
  const [inPage, before] = [page, asked].map(items => new Set(items.map(nameOf)));
  return merged(known.filter(item =>
    oldest && item.time_token < oldest.time_token ? !hasGap : inPage.has(nameOf(item)) || !before.has(nameOf(item))), page);
}

/** A message that hasn't changed stays the same object, so that only new ones are drawn. */
const shown = new WeakMap<ChatItem, ShownItem>();

function show(item: ChatItem, isLast: boolean): ShownItem {
  let known = shown.get(item);
  if (known?.isLast !== isLast) shown.set(item, known = { ...item, isLast });
  return known;
}

export function byDay(items: readonly ChatItem[]): ChatDay[] {
  const days = new Map<string, ShownItem[]>();
  items.forEach((item, index) => {
    const next = items[index + 1];
    const isLast = !next || next.isOwn !== item.isOwn || next.time !== item.time || next.date_long !== item.date_long
      || !isText(next) || !isText(item) || next.state === 'refused' || item.state === 'refused';
    const day = days.get(item.date_long);
    if (day) day.push(show(item, isLast));
    else days.set(item.date_long, [show(item, isLast)]);
  });
  return [...days].map(([date, ofDay]) => ({ date, items: ofDay }));
}

/** The last word of a negotiation decides what can be said next. */
export const isAboutPrice = ({ type }: Pick<ChatItem, 'type'>): boolean => type.startsWith('make-deal');

/** A server may store later kinds, which nothing here can draw. */
export const isKnown = (item: Pick<ChatItem, 'type'>): boolean => isText(item) || CHAT_MESSAGE_TYPES.some(type => type === item.type);

export const isText = ({ type }: Pick<ChatItem, 'type'>): boolean => ['chat-message', 'send', 'received'].includes(type);

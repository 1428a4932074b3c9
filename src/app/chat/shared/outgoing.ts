import type { MessageBody, OutgoingMessage, PostMessageReply } from '@contract/messenger';
import type { ChatMessage } from '@contract/records';

/** Names a message for as long as this device tries to send it. */
export const newLocalToken = (): string => `${Date.now()}-${crypto.randomUUID()}`;

/** What is written to whom; the sender is the user. */
export type Written = Pick<MessageBody, 'receiver'> & Partial<Omit<MessageBody, 'sender' | 'time_token'>>;

/** The two halves of a message. */
export function prepareMessage(sender: number, { receiver, type = 'chat-message', content = '', push, ...written }: Written): OutgoingMessage {
  const { value, drovantion_type, mime_type = null, is_read = false, local_token = newLocalToken(), offer } = written;
  const common = { type, sender, receiver, time_token: Date.now(), local_token, ...(push === 0 && { push }) };
  return {
    forApi: { ...common, content, value: value ?? 0, drovantion_type: drovantion_type ?? null, mime_type, is_read, ...(offer && { offer }) },
    forSocket: { ...common, senderId: sender, message: content, ...(value != null && { value }), ...(drovantion_type && { drovantion_type }) },
  };
}

const STAMP = [
  'id', 'content', 'time_token', 'mime_type', 'time', 'date', 'date_long', 'dateTime', 'system_date', 'systemDateFull',
  'received_by_server', 'received_by_app', 'received_by_user', 'make_deal_end_date_time',
] as const;

/** A message as the others hear of it: of the stored record, its stamp alone. Some servers answer none. */
export function stamped<T extends ChatMessage>(message: T, stored: PostMessageReply['chat']): T {
  const stamp = STAMP.filter(name => stored?.[name] != null).map(name => [name, stored![name]]);
  return { ...message, ...Object.fromEntries(stamp) };
}

// The frames of the messenger socket: JSON texts, one record each.
import type { ChatMessage, ChatMessageType, ChatStamp, OfferKind, Reply } from './records.ts';

/** What the app sends. Only this socket's first frame carries the token; `name` is the own user id. */
export type AppFrame =
  | { type: 'login'; deviceId: string | null; name: number; token: string }
  /** Announces a message that the backend has stored. */
  | { type: 'send-message'; data: ChatMessage }
  | { type: 'pong' };

/** What the app hears. */
export type BackendFrame =
  | { type: 'connected' | 'login' | 'ping' }
  | { type: 'send-message'; data: ChatMessage }
  /** Ours: the other side, or the user on another device, has read everything up to this time token. */
  | { type: 'messages-read'; data: { reader: number; time_token: number } };

/** The body of POST /chat/message/:otherId, whose address has no language. */
export interface MessageBody {
  receiver: number;
  sender: number;
  content: string;
  drovantion_type: OfferKind | null;
  is_read: boolean;
  type: ChatMessageType;
  value: number;
  mime_type: string | null;
  /** The sending device's clock in ms. */
  time_token: number | null;
  /** Names the message on the sending device. Ours: the backend stores what it names only once. */
  local_token: string;
  /** The other one has it before their eyes: no notice. */
  push?: 0;
  /** Ours: the id of the price offer that this accepts. */
  offer?: number;
}

/** `chat` is the stored message, with more than its stamp. */
export interface PostMessageReply extends Reply { chat?: Partial<ChatStamp> | null }

/** The two halves of an outgoing message: what the backend stores, and what the device tells the others once it has. */
export interface OutgoingMessage {
  forSocket: ChatMessage & { local_token: string };
  forApi: MessageBody;
}

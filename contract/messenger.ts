// The frames of the messenger socket: JSON texts, one record each.
import type { ChatMessage, ChatMessageType, ChatStamp, OfferKind, Reply } from './records.ts';

/** What the app sends. Only this socket's first frame carries the token. */
export type AppFrame =
  | { type: 'login'; deviceId: string | null; token: string }
  /** Announces a message that the backend has stored. */
  | { type: 'send-message'; data: ChatMessage }
  | { type: 'pong' };

/** What the app hears. */
export type BackendFrame =
  | { type: 'connected' | 'login' | 'ping' }
  | { type: 'send-message'; data: ChatMessage }
  /** The other side, or the user on another device, has read everything up to this time token. */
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
  /** Names the message on the sending device: the backend stores what it names only once. */
  local_token: string;
  /** The id of the price offer that this accepts. */
  offer?: number;
}

export interface PostMessageReply extends Reply { chat?: ChatStamp }

/** The two halves of an outgoing message: what the backend stores, and what is announced once it has. */
export interface OutgoingMessage {
  forSocket: ChatMessage & { local_token: string };
  forApi: MessageBody;
}

// The frames of the messenger socket: JSON texts, one record each.
import type { ChatMessage, ChatStamp, Reply } from './records.ts';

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
  /** The other side has read everything up to this time token. */
  | { type: 'messages-read'; data: { reader: number; time_token: number } };

/** POST /chat/message/:otherId, without a language in its address. */
export interface PostMessageReply extends Reply { chat?: ChatStamp }

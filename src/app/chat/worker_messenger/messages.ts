import type { OutgoingMessage } from '@contract/messenger';
import type { ChatMessage, Reply } from '@contract/records';

export interface Account {
  userId: number;
  deviceId: string | null;
  token: string;
  /** Address of the messenger socket. */
  socket: string;
  /** Where messages are posted: the other user's id follows. */
  messages: string;
}

/**
 * "waiting" to be stored, "refused" until the user tries again; "stored" ones wait for the socket on which
 * the others are told.
 */
export type OutgoingState = 'waiting' | 'refused' | 'stored';

export interface Queued extends OutgoingMessage {
  /** The key. */
  localToken: string;
  /** Whose message it is: another user may sign in on this device. */
  userId: number;
  /** Lower ones go first. */
  order: number;
  state: OutgoingState;
  /** So many times the backend has failed over it. */
  failures?: number;
}

export type ToWorker =
  | { type: 'login'; data: Account }
  | { type: 'send-message'; data: OutgoingMessage }
  /** One that the page has stored by itself: the others are still to be told. */
  | { type: 'announce-message'; data: OutgoingMessage }
  /** The local token of a refused message. */
  | { type: 'retry-message'; data: string }
  /** The user has deleted all conversations. What waits is on its way to somebody, and stays. */
  | { type: 'forget-refused' }
  /** The user has signed out here: nothing of theirs stays. */
  | { type: 'logout' }
  /** The worker ends when it has saved its queue. */
  | { type: 'end' }
  | { type: 'enable-ping' | 'disable-ping' | 'background-mode-deactivate' | 'network-disconnected' | 'network-connected' };

export type FromWorker =
  /** The socket is open and asks who is there. */
  | { type: 'connected' }
  /** The backend knows who is there: from now on it brings what is written. */
  | { type: 'logged-in' }
  /** What earlier runs of the app have not sent. */
  | { type: 'queue'; data: Queued[] }
  | { type: 'message-received'; data: ChatMessage }
  /** An own message is stored. */
  | { type: 'send-message'; data: ChatMessage }
  /** The local token of an own message that another tab has sent. */
  | { type: 'sent-elsewhere'; data: string }
  | { type: 'message-refused'; data: { localToken: string; reply: Reply } }
  | { type: 'messages-read'; data: { reader: number; time_token: number } }
  /** The socket was away: messages may have been missed. */
  | { type: 'synchronization-worker' };

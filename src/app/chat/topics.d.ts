import type { ChatMessage } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    /** An own message has reached the backend. */
    'messenger:message-stored': ChatMessage;
    /** Another device has sent a message of one of the user's conversations. */
    'messenger:message-received': ChatMessage;
    /** The other side, or the user on another device, has read everything up to this time token. */
    'messenger:messages-read': { reader: number; time_token: number };
    /** The messenger socket stands: what came before may have been missed. */
    'messenger:connected': void;
    /** The messenger socket was away, so messages may have been missed. */
    'messenger:reconnected': void;
  }
}

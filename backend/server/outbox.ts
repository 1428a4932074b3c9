// Nothing leaves this machine: mails and letters end here, where the control interface shows them.
import { ofTown } from './backend.ts';

export interface Message {
  /** An e-mail address, or a postal one for a letter. */
  to: string;
  subject: string;
  text: string;
  /** The code that the text holds; may be empty. */
  code: string;
  at: string;
}

export class Outbox {
  readonly messages: Message[] = [];

  send(message: Omit<Message, 'at'>): void {
    this.messages.push({ ...message, at: new Date().toISOString() });
  }
}

export const outbox = ofTown(() => new Outbox());

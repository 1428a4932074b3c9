import type { Reply } from '../../contract/records.ts';

/** Thrown by a handler, it becomes a reply with HTTP 200 whose status is not "ok". */
export class Refused extends Error {
  readonly reply: Reply;
  constructor(reply: Reply) {
    super(reply.message ?? reply.status);
    this.reply = { status: 'error', ...reply };
  }
}

import type { UserRecord } from '@contract/records';

export interface ClientJobParams extends Record<string, unknown> {
  /** The Drovante. */
  userId: number;
  /** The price was agreed on in the chat, and nobody has to come first. */
  from_make_deal?: boolean;
  /** Dollars, as the client has agreed to them. */
  hourly_price: number;
  /** See the preparation of a job, or the accepted offer. */
  uuid?: string;
  connection?: string;
}

export interface DrovanteJobParams extends Record<string, unknown> {
  /** The client. */
  userId: UserRecord;
  from_make_deal?: boolean;
}

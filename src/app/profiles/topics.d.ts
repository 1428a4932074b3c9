import type { UserRecord } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    /** A full profile has arrived. */
    'user:loaded': UserRecord;
    /** The user with this id doesn't exist any more: lists, open cards and this device forget them. */
    'user:gone': number;
    /** Out of reach for a job: how far away they are isn't known any more. */
    'user:distance-lost': number;
  }
}

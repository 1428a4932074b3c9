import type { UserRecord } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    /** A full profile has arrived. */
    'user:loaded': UserRecord;
    /** The user with this id doesn't exist any more: lists, open cards and this device forget them. */
    'user:gone': number;
    'user-card-change-distance': Pick<UserRecord, 'id' | 'distance' | 'distance_meters'>;
  }
}

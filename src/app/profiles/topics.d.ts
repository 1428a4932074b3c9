import type { UserRecord } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    /** A full profile has arrived. */
    'user:update': UserRecord;
    'user-card-change-distance': Pick<UserRecord, 'id' | 'distance' | 'distance_meters'>;
  }
}

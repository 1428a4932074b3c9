import type { PendingConnection } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    /** A job page opens: whatever else was about to begin is over. */
    'job:starting': void;
    /** Somebody asked for a job while nobody heard it. */
    'job:waiting': PendingConnection;
  }
}

import type { PushExtras, PushPayload } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    /** Address of the file. */
    'download:promo-story': string;

    'info-banner': PushPayload;
    /** The pill that says so. */
    'new-notification': void;
    /** A notice was tapped, wherever it was shown. */
    'app:handle-push': PushExtras;
    'app:sync-notification': void;
    /** The tabs have come into view. */
    'start-tabs:entered': void;
  }
}

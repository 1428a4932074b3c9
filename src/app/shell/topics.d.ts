import type { PushExtras, PushPayload } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    'app:internet-connected': void;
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
    'start-tabs:check-new-connections': void;
    'start-tabs:clear-new-connections': void;

    'app:show-taken-status': void;
    'app:hide-taken-status': void;
    'app:publish-taken-status-to-my-devices': 'show' | 'hide';
  }
}

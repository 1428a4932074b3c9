import type { UserRecord } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    'app:drovante-video-show-incoming': Pick<UserRecord, 'id'>;
    'app:check-pending-connection': void;
    'drovante-video:starting': void;
    /** Called off after the yes: a call page leaves. */
    'app:drovante-video-close-waiting-status-canceled': void;
  }
}

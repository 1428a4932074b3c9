import type { PushExtras } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    /** Somebody has shown where they are, and the notice of it was tapped. */
    'map:jump-to-user': PushExtras;
  }
}

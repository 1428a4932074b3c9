export {};

declare module '../core/events/topics' {
  interface Topics {
    /** The connection history may have new entries, or others than those shown. */
    'connections:reload-listings': void;
    /** Shows the calls (0) or the notifications (1), when their page is open. */
    'user-notification:change-module': number;
  }
}

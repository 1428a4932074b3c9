export {};

declare module '../core/events/topics' {
  interface Topics {
    /** Shows the calls (0) or the notifications (1), when their page is open. */
    'user-notification:change-module': number;
  }
}

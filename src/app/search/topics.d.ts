export {};

declare module '../core/events/topics' {
  interface Topics {
    /** The past searches have changed. */
    'search:history-changed': void;
  }
}

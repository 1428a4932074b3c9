export {};

declare module '../core/events/topics' {
  interface Topics {
    /** A job page opens: whatever else was about to begin is over. */
    'job:starting': void;
  }
}

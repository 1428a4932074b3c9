export {};

declare module '../core/events/topics' {
  interface Topics {
    /** Nobody is signed in any more: whatever lived for that user ends. */
    'app:session-ended': void;
  }
}

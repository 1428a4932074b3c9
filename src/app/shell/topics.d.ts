export {};

declare module '../core/events/topics' {
  interface Topics {
    /** The tabs have come into view. */
    'start-tabs:entered': void;
  }
}

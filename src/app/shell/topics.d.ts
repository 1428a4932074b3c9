export {};

declare module '../core/events/topics' {
  interface Topics {
    /** Address of the file. */
    'download:promo-story': string;
    /** The tabs have come into view. */
    'start-tabs:entered': void;
  }
}

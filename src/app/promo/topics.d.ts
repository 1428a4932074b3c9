export {};

declare module '../core/events/topics' {
  interface Topics {
    /** All stories of the user with this id. */
    'user:stories-watched': number;
  }
}

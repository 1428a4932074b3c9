export {};

declare module '../core/events/topics' {
  interface Topics {
    /** By the signed-in user; the payload is an id. Every list and card shows it. */
    'user:followed': number;
    'user:unfollowed': number;
  }
}

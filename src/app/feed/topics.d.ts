export {};

declare module '../core/events/topics' {
  interface Topics {
    'start-page:logo-click': void;
    'start-page:reload-listings': void;
    'start-page:jump-to-top': void;
    /** By the signed-in user; the payload is an id. Every list and card shows it. */
    'user:followed': number;
    'user:unfollowed': number;
    /** A push about the promo video of the user with this id was tapped. */
    'push-user-promo-promotion': number;
  }
}

export {};

declare module '../core/events/topics' {
  interface Topics {
    'start-page:logo-click': void;
    'start-page:reload-listings': void;
    'start-page:jump-to-top': void;
    /** The signed-in user follows, or follows no more, the user with this id: every list and card shows it. */
    'start-page:add-favourite': number;
    'start-page:remove-favourite': number;
    /** A blocked user leaves the lists. */
    'start-page:remove-user': number;
    /** A push about the promo video of the user with this id was tapped. */
    'push-user-promo-promotion': number;
  }
}

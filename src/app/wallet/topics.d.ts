export {};

declare module '../core/events/topics' {
  interface Topics {
    /** Money has come in or gone out: the balance reads itself again. */
    'wallet:update': void;
    /** Dollars that have reached a user, or were given as a tip. */
    'messenger:cash-sent': number;
    /** The answer to sent money got lost: the conversation shows whether it has arrived. */
    'messenger:cash-unanswered': void;
  }
}

export {};

declare module '../core/events/topics' {
  interface Topics {
    /** Money has come in or gone out: the balance reads itself again. */
    'wallet:changed': void;
    /** Dollars have reached a user; told once for each token, also when only a later question showed it. */
    'wallet:money-sent': { receiver: number; value: number; token: string };
  }
}

export {};

declare module '../core/events/topics' {
  interface Topics {
    /** The operators have taken something off the own profile. */
    'reload-avatar-my-account': void;
  }
}

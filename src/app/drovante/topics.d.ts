export {};

declare module '../core/events/topics' {
  interface Topics {
    /** Leads to the own Drovante profile: to its creator, or to its editor once there is one. */
    'open-creator': void;
  }
}

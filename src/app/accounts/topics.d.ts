export {};

declare module '../core/events/topics' {
  interface Topics {
    /** Somebody is signed in, whose account is known: whatever lives for them begins. */
    'session:started': void;
    /** Nobody is signed in any more: whatever lived for that user ends. */
    'session:ended': void;
  }
}

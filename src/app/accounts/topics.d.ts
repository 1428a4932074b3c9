export {};

declare module '../core/events/topics' {
  interface Topics {
    /** Somebody is signed in, whose account is known: whatever lives for them begins. */
    'session:started': void;
    /** The user leaves this device for good: nothing of theirs may stay on it. Their session ends next. */
    'session:leaving': void;
    /** Nobody is signed in any more: whatever lived for that user ends. */
    'session:ended': void;
  }
}

export {};

declare module '../core/events/topics' {
  interface Topics {
    // The user has deleted a history: lists that show it begin anew.
    'conversations:deleted': void;
    'notifications:deleted': void;
    'connections:deleted': void;
  }
}

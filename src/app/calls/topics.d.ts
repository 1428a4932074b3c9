export {};

declare module '../core/events/topics' {
  interface Topics {
    'drovante-video:starting': void;
    /** Called off after the yes: a call page leaves. */
    'app:drovante-video-close-waiting-status-canceled': void;
  }
}

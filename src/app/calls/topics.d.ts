export {};

declare module '../core/events/topics' {
  interface Topics {
    /** The one who is called can be. A phone draws the call itself, so nothing opens over what plays in the app. */
    'call:begun': void;
    /** After the yes, before both call pages have met. */
    'call:called-off': void;
    /** Nobody answered, or the caller gave up. */
    'call:missed': void;
    /** The past calls and jobs are in sight, so none is a missed one any more. */
    'calls:seen': void;
    /** Past calls and jobs may have come to the history, or be others than those shown. */
    'connections:changed': void;
  }
}

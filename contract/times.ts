// Times of the app and of the backend that have to fit. Each line is in its order: the first has to be over before the next.

/**
 * Seconds until an unanswered request is given up. Who can still tell the other one does so first; the backend is there for
 * those that can't any more.
 */
export const RINGING = { caller: 45, called: 50, backend: 60 } as const;

/** Seconds without a word of the other one: from then on the backend is asked, and then the connection is over. */
export const SILENCE = { doubt: 5, over: 15 } as const;

/** Seconds that the Drovante's clock may be late. After that the client's page, and at a job the backend, go by the time that has passed there. */
export const LATE_CLOCK = 2;

/** Seconds from the yes until both call pages have met. On a slow phone it takes longer than a silence may last. */
export const MEETING = 20;

/** Minutes until a Drovante on the way is reminded, and until the job is off. */
export const ON_THE_WAY = { reminder: 18, off: 20 } as const;

/** Seconds between two signs that somebody uses the app, and how long one counts. */
export const ACTIVITY = { ping: 60, counts: 120 } as const;

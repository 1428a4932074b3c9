import type { AppEvents } from '@contract/events';

/** How a request ends, and what follows from it. The machine does the rest the same way each time. */
interface WayOut {
  /** Tells the other side. */
  tells?: keyof Pick<AppEvents, 'connection-cancel' | 'connection-canceled'>;
  /** What the connection history keeps: who gave up, or that it rang until its end. */
  keeps?: 'cancelled' | 'unanswered';
  /** The screen says what happened for a moment before it closes. */
  shows?: boolean;
}

const WAYS_OUT = {
  /** Closed before anybody was asked. */
  reconsidered: {},
  /** The caller didn't want to wait any longer. */
  withdrawn: { tells: 'connection-cancel', keeps: 'cancelled' },
  unanswered: { tells: 'connection-canceled', keeps: 'unanswered', shows: true },
  declined: { tells: 'connection-cancel', keeps: 'cancelled' },
  /** Either side, after the yes. */
  calledOff: { tells: 'connection-canceled', keeps: 'cancelled' },
  /** After the yes, the two call pages haven't found each other. */
  neverMet: { tells: 'connection-canceled', shows: true },
  /** The called one went out of sight. */
  vanished: { tells: 'connection-cancel', shows: true },
  /** The other side or the backend has ended it. */
  endedByOthers: { shows: true },
  /** Another device of the user has answered or declined. */
  answeredElsewhere: {},
} satisfies Record<string, WayOut>;

export type WayOutName = keyof typeof WAYS_OUT;
export const wayOut = (name: WayOutName): WayOut => WAYS_OUT[name];

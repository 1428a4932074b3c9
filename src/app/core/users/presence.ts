import type { LastSeen, UserRecord } from '@contract/records';
import type { ShownPresence } from '@contract/words';
import type { PresenceUpdate } from '../events/topics';
import type { DurationUnit } from '../language/duration.pipe';

/** What has to be known of somebody, as far as it is. */
export type Present = Partial<Pick<UserRecord, 'status' | 'status_title' | 'active_now'>> & { last_login_at?: LastSeen };

/** Can be reached and isn't busy. */
export const isThere = (status?: ShownPresence): boolean => status === 'free' || status === 'online';

/** The colour of dots and frames. */
export const presenceFrame = ({ status_title }: Present): 'taken' | 'free' | 'offline' =>
  status_title === 'taken' ? 'taken' : isThere(status_title) ? 'free' : 'offline';

/** Was seen a moment ago and is still there. */
export function isActiveNow({ status_title, last_login_at }: Present): boolean {
  const { title, value } = last_login_at ?? {};
  return isThere(status_title) && (title === 'secondsAgo' || (title === 'minAgo' && value! <= 1));
}

const UNITS = { secondsAgo: 'second', minAgo: 'minute', hoursAgo: 'hour', dayAgo: 'day', monthAgo: 'month' } as const;
/** The backend may name no unit. */
export const seenAgo = ({ title, value }: LastSeen): { value: number; unit: DurationUnit | null } => ({ value, unit: title ? UNITS[title] : null });

/** The button for a video connection. There is none for somebody who is online without offering calls. */
export function callButton({ status_title, active_now }: Present, isBlocked: boolean): 'ready' | 'unavailable' | null {
  if (isBlocked || !active_now || !isThere(status_title)) return 'unavailable';
  return status_title === 'free' ? 'ready' : null;
}

/** What a user's record takes over from an update. */
export function presenceFields({ status, status_title, active_now, last_login_at, price_per_minute }: PresenceUpdate): Partial<UserRecord> {
  // Being in a call is no choice: the chosen presence stays.
  return given({ status: status === 'taken' ? undefined : status, status_title, active_now, last_login_at, price_per_minute });
}

/** The fields that came; one that is missing says nothing. */
export const given = <T extends object>(fields: T): Partial<T> =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as Partial<T>;

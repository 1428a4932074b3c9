// Days, hours and clocks. A moment is in ms.
import { ago as agoIn } from '../../contract/ago.ts';
import { languageTag } from '../../contract/words.ts';
import type { Person } from '../town/town.ts';
import { askedLanguage } from './asking.ts';

export const MINUTE_MS = 60_000;
export const HOUR_MS = 60 * MINUTE_MS;
export const DAY_MS = 24 * HOUR_MS;

/** "5 min. ago", in the language of the one who asks. */
export const ago = (at: number): string => agoIn(at, languageTag(askedLanguage()));

/** "YYYY-MM-DD HH:mm:ss" on somebody's own clock. */
export const clockTime = (at: number, { timezone }: Person): string => new Date(at).toLocaleString('sv-SE', { timeZone: timezone });

/** "YYYY-MM-DD" on somebody's own calendar. */
export const dayOf = (at: number, person: Person): string => clockTime(at, person).slice(0, 10);

/** The moment of "YYYY-MM-DD HH:mm:ss" on a clock of that zone; undefined when the text is none. */
export function momentIn(timeZone: string, text: unknown): number | undefined {
  if (typeof text !== 'string' || !/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(text)) return undefined;
  const asUtc = Date.parse(`${text.replace(' ', 'T')}Z`);
  if (Number.isNaN(asUtc)) return undefined;
  // "GMT+02:00", or "GMT" alone
  const offsetAt = (time: number): number => {
    const name = new Intl.DateTimeFormat('en', { timeZone, timeZoneName: 'longOffset' }).formatToParts(time).find(part => part.type === 'timeZoneName')!.value;
    const [, sign, hours = 0, minutes = 0] = /GMT([+-])(\d\d):(\d\d)/.exec(name) ?? [];
    return (sign === '-' ? -1 : 1) * (Number(hours) * HOUR_MS + Number(minutes) * MINUTE_MS);
  };
  return asUtc - offsetAt(asUtc - offsetAt(asUtc));
}

export function isTimezone(name: unknown): name is string {
  try {
    return typeof name === 'string' && !!new Intl.DateTimeFormat('en', { timeZone: name });
  } catch {
    return false;
  }
}

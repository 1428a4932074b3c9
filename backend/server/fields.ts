// Checks of what is sent: whatever a field's check does not take, the request is refused for.
import { LONGEST_NICK, SHORTEST_NICK } from '../../contract/words.ts';

type Check<T> = (value: unknown) => T | undefined;
export type Checks<T> = { [K in keyof T]?: Check<T[K]> };

export const text = (longest: number): Check<string> => value => typeof value === 'string' && value.length <= longest ? value : undefined;

/** What is longer loses its end. */
export const cut = (longest: number): Check<string> => value => typeof value === 'string' ? value.slice(0, longest) : undefined;

export const flag: Check<boolean> = value => typeof value === 'boolean' ? value : undefined;

export const oneOf = <T>(words: readonly T[]): Check<T> => value => words.includes(value as T) ? value as T : undefined;

/** Also as text, as input fields give it. */
export const number = (least: number, greatest: number): Check<number> => value => {
  const found = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof found === 'number' && found >= least && found <= greatest ? found : undefined;
};

export const orNull = <T>(check: Check<T>): Check<T | null> => value => value === null ? null : check(value);

/** "YYYY-MM-DD", or a date with a time behind a "T", which is cut off. */
export const pastDate: Check<string> = value => {
  const [date] = typeof value === 'string' ? value.split('T') : [];
  const time = date && /^\d{4}-\d\d-\d\d$/.test(date) ? Date.parse(date) : NaN;
  const exists = !Number.isNaN(time) && new Date(time).toISOString().startsWith(date!);
  return exists && date! >= '1900-01-01' && time <= Date.now() ? date : undefined;
};

/** Full years since "YYYY-MM-DD". */
export function age(birthDate: string | null, now = new Date()): number {
  if (!birthDate) return 0;
  const [year = 0, month = 0, day = 0] = birthDate.split('-').map(Number);
  const before = now.getMonth() + 1 < month || (now.getMonth() + 1 === month && now.getDate() < day);
  return now.getFullYear() - year - (before ? 1 : 0);
}

/**
 * Whatever a body holds, a text or a number can be made of it: nothing in it has the name of what every object brings along
 * ("toString"), or is nested without end.
 */
export const isSound = (body: unknown, levels = 20): boolean => typeof body !== 'object' || body === null
  || (levels > 0 && (Array.isArray(body) ? body.every(value => isSound(value, levels - 1))
    : Object.entries(body).every(([name, value]) => !(name in Object.prototype) && isSound(value, levels - 1))));

/** The sent fields that `checks` names, checked; every other field is ignored. `refused` names those that did not pass. */
export function take<T>(sent: Record<string, unknown>, checks: Checks<T>): { taken: Partial<T>; refused: string[] } {
  const taken: Partial<T> = {};
  const refused: string[] = [];
  for (const name of Object.keys(checks) as (keyof T & string)[]) {
    if (!Object.hasOwn(sent, name)) continue;
    const value = checks[name]!(sent[name]);
    if (value === undefined) refused.push(name);
    else taken[name] = value;
  }
  return { taken, refused };
}

const IN_NICK = /^(?!\p{Default_Ignorable_Code_Point})[\p{L}0-9_.]$/u;
const EMAIL = /^[^\s@<>"(),;:\\]+@[^\s@<>"(),;:\\]+\.[^\s@.<>"(),;:\\]{2,}$/;

/**
 * What may stand in a nick: letters of any script, digits, "_" and ".". With marks, styled letters or some without a shape two
 * nicks would look alike.
 */
export const nickFrom = (text: string): string => [...text].filter(letter => letter.length === 1 && IN_NICK.test(letter)).join('');
export const isNick = (value: unknown): value is string =>
  typeof value === 'string' && value.length >= SHORTEST_NICK && value.length <= LONGEST_NICK && nickFrom(value) === value;
export const isEmail = (value: unknown): value is string => typeof value === 'string' && value.length <= 254 && EMAIL.test(value);
const SHORTEST_PASSWORD = 6;
export const isNewPassword = (value: unknown): value is string =>
  typeof value === 'string' && value.length >= SHORTEST_PASSWORD && value.length <= 200;

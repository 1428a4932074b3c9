// Small things that the answers of many rooms need.
import { ago as agoIn } from '../../contract/ago.ts';
import type { UserSummary } from '../../contract/records.ts';
import { languageTag } from '../../contract/words.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';
import { askedLanguage } from './asking.ts';
import { type Backend, Refused } from './backend.ts';

/** The answer "no", with a text to show. */
export const refusal = (text: Text, error?: string): Refused =>
  new Refused({ message: say(askedLanguage(), text), ...(error && { error }) });

/** Pages count from 1; what lies behind the end is empty. */
export function pageOf<T>(list: readonly T[], page: unknown, size: number): T[] {
  const number = Math.max(1, Math.trunc(Number(page ?? 1)) || 1);
  return list.slice((number - 1) * size, number * size);
}

const NOBODY: Text = 'This user does not exist any more';

/** Whom a request names. */
export function personAt({ town }: Backend, id: unknown): Person {
  const person = town.people.get(Number(id));
  if (!person || person.blocked) throw refusal(NOBODY);
  return person;
}

/** Somebody else whom a request names. */
export function otherPerson(backend: Backend, me: Person, id: unknown): Person {
  const person = personAt(backend, id);
  if (person === me) throw refusal(NOBODY);
  return person;
}

/** A row about somebody, also when the account is gone. */
export const summaryOf = ({ town, people }: Backend, id: number): UserSummary => {
  const person = town.people.get(id);
  return person ? people.userSummary(person) : { id, nick: '-', path_thumbnail: null, verified: false };
};

/** "5 min. ago", in the language of the one who asks. `at` in ms. */
export const ago = (at: number): string => agoIn(at, languageTag(askedLanguage()));

/** "YYYY-MM-DD" on somebody's own calendar. `at` in ms. */
export const dayOf = (at: number, { timezone }: Person): string => new Date(at).toLocaleDateString('sv-SE', { timeZone: timezone });

/** "hh:mm:ss" */
export function clock(seconds: number): string {
  const part = (value: number): string => String(Math.floor(value)).padStart(2, '0');
  return `${part(seconds / 3600)}:${part((seconds / 60) % 60)}:${part(seconds % 60)}`;
}

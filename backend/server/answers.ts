// Small things that the answers of many rooms need.
import type { UserSummary } from '../../contract/records.ts';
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

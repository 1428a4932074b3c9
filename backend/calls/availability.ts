import { LEAST_CONNECTION_CENTS } from '../../contract/words.ts';
import type { Backend } from '../backend.ts';
import { ledger } from '../ledger.ts';
import type { Person } from '../town.ts';
import { calls } from './calls.ts';

/** Why `me` cannot have a connection with this person now. Who has just agreed on a price is there, whatever presence they chose. */
export function obstacle(backend: Backend, me: Person, person: Person, agreed = false): 'money' | 'unavailable' | null {
  const { people, town } = backend;
  const mark = calls(town).markOn(person.id);
  const { status_title, active_now } = people.presence(person);
  const isThere = agreed || (status_title === 'free' && active_now);
  if (!person.is_drovante || person.blocked || person === me || !isThere || people.isTaken(person.id) || people.isTaken(me.id)
    || people.areBlocked(me.id, person.id) || (mark && mark.caller !== me.id)) return 'unavailable';
  return ledger(town).balance(me.id).spendable < LEAST_CONNECTION_CENTS ? 'money' : null;
}

// Money that goes out under a token of the device's own moves once, and a device whose answer got lost can ask what became of it.
import { refusal } from '../server/answers.ts';
import { type Backend, ofTown, Refused } from '../server/backend.ts';
import { text } from '../server/fields.ts';
import type { Person } from '../town/town.ts';

/** By sender and token: what was answered; null when the token is void. */
const answers = ofTown(() => new Map<string, object | null>());

const checked = text(100);

/** Moves money unless this token has done so: then the first answer is given again. */
export function once<T extends object>({ town }: Backend, me: Person, token: unknown, move: () => T): T {
  if (token === undefined) return move();
  if (!checked(token)) throw new Refused({ status: 'validation' });
  const key = `${me.id} ${token}`;
  const known = answers(town).get(key);
  if (known === null) throw refusal('This was not sent. Try again.');
  const answer = known as T | undefined ?? move();
  answers(town).set(key, answer);
  return answer;
}

export function transfers(backend: Backend): void {
  // Moves nothing. A token that hasn't moved money by now never will, however late its request arrives.
  backend.route('POST /wallet/transfer/outcome', ({ me, body }) => {
    const token = checked(body['token']);
    if (!token) throw new Refused({ status: 'validation' });
    const key = `${me.id} ${token}`;
    const known = answers(backend.town);
    if (!known.has(key)) known.set(key, null);
    return { booked: known.get(key) !== null };
  });
}

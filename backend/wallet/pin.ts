// The four digits that guard where somebody's money goes.
import { TEXTS } from '../accounts/accounts.ts';
import { hashPassword } from '../accounts/passwords.ts';
import { refusedSecret, tries } from '../accounts/tries.ts';
import { refusal } from '../server/answers.ts';
import { askedLanguage } from '../server/asking.ts';
import { type Backend, ofTown, Refused } from '../server/backend.ts';
import { MINUTE_MS } from '../server/time.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';

/** After a right PIN, what it guards is open to the session that gave it. */
const OPEN_MS = 5 * MINUTE_MS;

const WRONG: Text = "You've entered an incorrect PIN code";
const NO_PIN: Text = 'The PIN has four digits';
const OTHER_PINS: Text = 'Enter the same PIN code twice';
const HAS_PIN: Text = 'You already have a PIN';
const NO_PASSWORD: Text = 'Set a password for your account first';
const ASK_FIRST: Text = 'Enter your PIN first';

const state = ofTown(() => ({
  /** Hashes by user. */
  pins: new Map<number, string>(),
  /** Until when (ms), by token. */
  open: new Map<string, number>(),
}));

export const hasPin = ({ additions, town }: Backend, { id }: Person): boolean => additions.on && state(town).pins.has(id);

/** The session has given the PIN lately. */
export const gavePin = ({ town }: Backend, token: string): boolean => (state(town).open.get(token) ?? 0) > Date.now();

/** Refuses what the PIN guards. */
export function needsPin(backend: Backend, token: string): void {
  if (backend.additions.on && !gavePin(backend, token)) throw refusal(ASK_FIRST, 'pin');
}

export function pinRoom(backend: Backend): void {
  const known = () => state(backend.town);
  const refuse = (field: string, text: Text): Refused => new Refused({ errors: { [field]: say(askedLanguage(), text) } });

  const check = (secret: 'pin' | 'password', { id }: Person, given: unknown, hash: string, wrong: Text): void => {
    const refused = refusedSecret(tries(backend.town)[`${secret}s`], `${id}`, given, hash, wrong);
    if (refused) throw refuse(secret, refused);
  };

  const newPin = (body: Record<string, unknown>): string => {
    const { pin, replayPin } = body;
    if (typeof pin !== 'string' || !/^\d{4}$/.test(pin)) throw refuse('pin', NO_PIN);
    if (pin !== replayPin) throw refuse('pin', OTHER_PINS);
    return pin;
  };
  const open = (token: string): void => void known().open.set(token, Date.now() + OPEN_MS);

  backend.route('GET /user/pin/', ({ me }) => ({ exists: known().pins.has(me.id) }));
  backend.route('POST /user/pin/check', ({ me, token, body }) => {
    check('pin', me, body['pin'], known().pins.get(me.id) ?? '', WRONG);
    open(token);
  });
  backend.route('POST /user/pin/', ({ me, token, body }) => {
    const pin = newPin(body);
    const hash = known().pins.get(me.id);
    // The first answer may have got lost: the same PIN is taken again.
    if (hash) check('pin', me, pin, hash, HAS_PIN);
    else known().pins.set(me.id, hashPassword(pin));
    open(token);
  });
  backend.route('POST /user/pin/change', ({ me, token, body }) => {
    if (!me.password) throw refuse('password', NO_PASSWORD);
    const pin = newPin(body);
    check('password', me, body['password'], me.password, TEXTS.wrongPassword);
    known().pins.set(me.id, hashPassword(pin));
    // Whoever forgot the old one has used up its tries.
    tries(backend.town).pins.forget(`${me.id}`);
    open(token);
  });
}

// Earned money that leaves for a user's own PayPal account.
import { askedLanguage } from '../server/asking.ts';
import { type Backend, Refused } from '../server/backend.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';
import { ledger, toCents, toDollars } from './ledger.ts';
import { needsPin } from './pin.ts';
import { once } from './transfers.ts';

const LEAST_CENTS = 5_000;
const TOO_LITTLE: Text = 'At least $50 can be paid out';
const TOO_MUCH: Text = "You don't have enough funds in your account";
const NO_ADDRESS: Text = 'Enter your PayPal e-mail first';

export function payouts(backend: Backend): void {
  /** Whole cents, if so much may leave now. */
  const allowed = (me: Person, token: string, value: unknown): number => {
    const cents = toCents(value) ?? 0;
    const problem = cents < LEAST_CENTS ? TOO_LITTLE : cents > ledger(backend.town).balance(me.id).main ? TOO_MUCH : !me.profile.email_paypal && NO_ADDRESS;
    if (problem) throw new Refused({ status: 'validation', message: say(askedLanguage(), problem) });
    needsPin(backend, token);
    return cents;
  };

  // Moves nothing: the order follows.
  backend.route('POST /transaction-history/payout', ({ me, token, body }) => void allowed(me, token, body['value']));
  backend.route('POST /wallet/withdraw', ({ me, token, body }) => once(backend, me, body['token'], () => {
    const { cents } = ledger(backend.town).pay(me.id, null, allowed(me, token, body['value']), 'payout');
    return { value: toDollars(cents), wallet: ledger(backend.town).wallet(me.id) };
  }));
}

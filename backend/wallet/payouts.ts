// Earned money that leaves for a user's own PayPal account.
import type { PayoutReply } from '../../contract/replies.ts';
import { LEAST_PAYOUT_CENTS } from '../../contract/words.ts';
import { askedLanguage } from '../server/asking.ts';
import { type Backend, Refused } from '../server/backend.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';
import { ledger, toCents } from './ledger.ts';
import { needsPin } from './pin.ts';
import { once } from './transfers.ts';

const TOO_LITTLE: Text = 'At least $50 can be paid out';
const TOO_MUCH: Text = "You don't have enough funds in your account";
const NO_ADDRESS: Text = 'Enter your PayPal e-mail first';

export function payouts(backend: Backend): void {
  /** Why so much may not leave now, if it may not. */
  const problemOf = (me: Person, token: string, value: unknown): string | null => {
    // What is no amount counts as 0 and so gets the answer for too little.
    const cents = toCents(value) ?? 0;
    // Compared with main, since promotional money cannot be paid out. The last part is false when
    // an address is there, which means no problem.
    const problem = cents < LEAST_PAYOUT_CENTS ? TOO_LITTLE : cents > ledger(backend.town).balance(me.id).main ? TOO_MUCH : !me.profile.email_paypal && NO_ADDRESS;
    // Comes last, so the PIN matters only for a payout that nothing else stands against.
    if (!problem) needsPin(backend, token);
    return problem ? say(askedLanguage(), problem) : null;
  };

  // Moves nothing: the order follows.
  backend.route('POST /transaction-history/payout', ({ me, token, body }): PayoutReply => {
    const errors = problemOf(me, token, body['value']);
    return errors ? { status: 'validation', errors } : {};
  });
  backend.route('POST /wallet/withdraw', ({ me, token, body }) => once(backend, me, body['token'], () => {
    // Checked again, because the balance may have changed since the route above answered.
    const message = problemOf(me, token, body['value']);
    if (message) throw new Refused({ status: 'validation', message });
    // The amount cannot be null here, as problemOf has reported that as too little. The ledger can
    // still refuse, for it also leaves alone what a running connection holds.
    ledger(backend.town).pay(me.id, null, toCents(body['value'])!, 'payout');
    return {};
  }));
}

// Earned money that leaves for a user's own PayPal account.
import { askedLanguage } from '../server/asking.ts';
import { type Backend, Refused, say, type Text } from '../server/backend.ts';
import type { Person } from '../town/town.ts';
import { ledger, toCents, toDollars } from './ledger.ts';
import { needsPin } from './pin.ts';
import { once } from './transfers.ts';

const LEAST_CENTS = 5_000;
const TOO_LITTLE: Text = { en: 'At least $50 can be paid out', pl: 'Można wypłacić co najmniej $50', ar: 'يمكن سحب 50 دولارًا على الأقل' };
const TOO_MUCH: Text = { en: 'You don\'t have enough funds in your account', pl: 'Nie masz wystarczającej ilości środków na koncie', ar: 'ليس لديك رصيد كافٍ في حسابك' };
const NO_ADDRESS: Text = { en: 'Enter your PayPal e-mail first', pl: 'Najpierw podaj e-mail PayPal', ar: 'أدخل بريد PayPal الإلكتروني أولًا' };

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

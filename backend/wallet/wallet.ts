// The wallet: what is in it, and how money comes in and goes to others.
import type { PendingPayment, TopUpReply } from '../../contract/replies.ts';
import { LEAST_GIFT_CENTS, LEAST_TOP_UP_CENTS } from '../../contract/words.ts';
import { otherPerson, refusal } from '../server/answers.ts';
import { Attempts } from '../server/attempts.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { clockTime, DAY_MS, dayOf } from '../server/time.ts';
import type { Text } from '../texts/texts.ts';
import { captures } from './checkout.ts';
import { type Ledger, ledger, toCents, toDollars } from './ledger.ts';
import { once } from './transfers.ts';

/** What can be added on one day. */
const DAILY = { times: 3, cents: 10_000 };

/** Promotional codes with their cents; everybody can use each once. */
const PROMO_CODES: Record<string, number> = { '5005005005': 500, '1001001001': 100 };

/** Top-ups that went wrong, until their user has seen it. */
const rejected = ofTown(town => {
  // Zoe starts with one failed top-up of $20 from two days ago, under id 1. A town without her
  // starts with none.
  const zoe = town.byNick('zoe');
  return new Map(zoe ? [[1, { userId: zoe.id, cents: 2000, at: Date.now() - 2 * DAY_MS }]] : []);
});

const NO_AMOUNT: Text = 'This is not an amount';
const NO_PAYMENT: Text = 'This payment was not found';
const NO_CODE: Text = 'This code is not valid';
const USED_CODE: Text = 'You have already used this code';
const BLOCKED: Text = 'You cannot send money to this user';

/**
 * Ten wrong codes for each user, with a day as the period.
 */
const guesses = ofTown(() => new Attempts(10, DAY_MS));
/**
 * Entries are the user's id and the code with a space between.
 */
const usedCodes = ofTown(() => new Set<string>());

export function wallet(backend: Backend): void {
  const { people } = backend;
  const money = (): Ledger => ledger(backend.town);

  // Other code asks people for what a user can spend and gets dollars; the ledger itself counts in
  // cents.
  people.spendable = userId => toDollars(money().balance(userId).spendable);
  people.addOwnFacts(me => ({ wallet: money().wallet(me.id) }));

  backend.route('GET /wallet/', ({ me }) => ({
    wallet: money().wallet(me.id),
    days: money().promoDays(me.id),
    show_bonus_5: money().of(me.id).some(({ kind }) => kind === 'bonus'),
    affiliate_cash: toDollars(money().affiliateCents(me.id)),
    affiliate_counter: backend.town.invitedBy(me.id),
  }));

  backend.route('POST /wallet/validate/add-cash', ({ me, body }) => {
    const cents = toCents(body['amount']);
    if (!cents || cents < LEAST_TOP_UP_CENTS) throw refusal(NO_AMOUNT);
    // Days are told apart by dayOf for this user, so the limit starts anew with their day. Gifts
    // and codes don't count, only top-ups.
    const today = money().of(me.id).filter(({ kind, at }) => kind === 'top-up' && dayOf(at, me) === dayOf(Date.now(), me));
    // Starts from the amount asked for: with 6000 cents added today, 4000 more makes 10,000 and
    // passes, 4001 doesn't.
    const sum = today.reduce((all, movement) => all + movement.cents, cents);
    // Being over the limit is a normal reply rather than a refusal, so is_credited_once reaches
    // the device either way.
    return { status: today.length < DAILY.times && sum <= DAILY.cents ? 'ok' : 'error', is_credited_once: true } satisfies TopUpReply;
  });

  // Credits what was captured, once, whatever the phone names.
  backend.route('POST /wallet/add', ({ me, body }) => {
    const capture = captures(backend.town).get(String(body['paymentId']));
    // A capture nobody has been credited with passes for whoever asks first; later only that user
    // gets past this line.
    if (!capture || (capture.creditedTo ?? me.id) !== me.id) throw refusal(NO_PAYMENT);
    // Elsewhere nobody has promised that a second word about it adds nothing.
    if (capture.creditedTo === null || !backend.additions.on) money().credit(me.id, capture.cents, 'top-up');
    // Noted only after the credit, so a credit that throws leaves the payment free to be claimed
    // again.
    capture.creditedTo = me.id;
  });

  backend.route('GET /wallet/payment-processing', ({ me }) => ({
    data: [...rejected(backend.town)].filter(([, { userId }]) => userId === me.id).map(([id, { cents, at }]): PendingPayment => ({
      id, status: 'error', amount: toDollars(cents).toFixed(2),
      created_at: clockTime(at, me).slice(0, 16),
    })),
  }));
  backend.route('POST /wallet/payment-processing-shown/:id', ({ me, params }) => {
    const id = Number(params['id']);
    // An unknown id or somebody else's top-up is passed over without an error, and showing the
    // same one twice does no harm.
    if (rejected(backend.town).get(id)?.userId === me.id) rejected(backend.town).delete(id);
  });

  // The device then tells the other of it.
  backend.route('POST /wallet/send-cash/:user', ({ me, params, body }) =>
    once(backend, me, body['token'], () => {
      // All checks are inside the move. A repeat of a sent gift skips them and gets its first
      // answer, while a refusal stores nothing, so the same token can be used once more.
      const to = otherPerson(backend, me, params['user']);
      const cents = toCents(body['value']);
      if (!cents || cents < LEAST_GIFT_CENTS) throw refusal(NO_AMOUNT);
      if (people.areBlocked(me.id, to.id)) throw refusal(BLOCKED);
      money().pay(me.id, to.id, cents, 'gift');
      // An empty object, not null: once keeps the answer, and null there means a void token.
      return {};
    }));

  backend.route('POST /promo-code/', ({ me, body }) => once(backend, me, body['token'], () => {
    const code = String(body['code'] ?? '').trim();
    // Only the table's own keys count; a word such as "constructor" would otherwise find something
    // inherited by the object.
    const cents = Object.hasOwn(PROMO_CODES, code) ? PROMO_CODES[code] : undefined;
    const tries = guesses(backend.town);
    // Asked before the code is judged and with the same text as for a wrong one, so after ten
    // misses the answer no longer tells a good code from a bad one.
    if (tries.exhausted(String(me.id))) throw refusal(NO_CODE);
    if (!cents) {
      tries.fail(String(me.id));
      throw refusal(NO_CODE);
    }
    // A used code is real, so it doesn't count as a wrong guess.
    if (usedCodes(backend.town).has(`${me.id} ${code}`)) throw refusal(USED_CODE, 'used');
    usedCodes(backend.town).add(`${me.id} ${code}`);
    // Credited as promo money, which the wallet shows apart from its value, in value_promo.
    money().credit(me.id, cents, 'promo-code', { promo: true });
    return { value: toDollars(cents) };
  }));
}

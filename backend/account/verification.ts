// Verified profiles: a letter with a code goes to the address, and the code comes back through the app.
import { randomInt } from 'node:crypto';
import type { UiLanguage } from '../../contract/words.ts';
import { Attempts } from '../server/attempts.ts';
import { type Backend, ofTown, Refused } from '../server/backend.ts';
import { number, take, text } from '../server/fields.ts';
import { outbox } from '../server/outbox.ts';
import { DAY_MS } from '../server/time.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';
import { ledger, toCents } from '../wallet/ledger.ts';
import { once } from '../wallet/transfers.ts';

/** Dollars. */
export const PRICES = { price_verification: 2.99, price_sticker: 0.99 };

const INCOMPLETE: Text = 'Please enter address information';
const ORDERED: Text = 'Your letter is already on its way';
const OTHER_PRICE: Text = 'The price has changed. Look at it again';
const WRONG_CODE: Text = 'Wrong code';
const TOO_MANY: Text = 'Too many attempts. Try again tomorrow';
const VERIFIED: Text = 'Your profile is verified';
const LETTER_SUBJECT: Text = 'Your Drovo sticker and your code';
const LETTER: Text = 'Your code is [code]. Enter it in the app under "Account verification".';

/**
 * Wrong codes are counted by user id. A code has 100,000 possible values, so ten tries get a
 * guesser next to nowhere.
 */
const guesses = ofTown(() => new Attempts(10, DAY_MS));

/**
 * Ordering leaves a code in `me.verification`, and only the PUT route turns that code into
 * `verified`.
 */
export function verification(backend: Backend): void {
  /** Drovantes have their first letter for free. */
  const isFree = (me: Person): boolean => me.is_drovante;

  // Everything that can refuse comes before the code is made, so a refused order leaves neither a
  // code nor a letter.
  function order(me: Person, body: Record<string, unknown>, language: UiLanguage, free: boolean): object {
    const line = (value: unknown) => text(100)(value)?.trim();
    const { taken: to, refused } = take<Record<string, string>>(body, {
      name: line, last_name: line, country: line, state: line, city: line, street: line, home_number: line, zip: line,
    });
    // Six fields must be filled in. Of city and street one is enough, since not every place has
    // street names.
    const missing = !to['name'] || !to['last_name'] || !to['country'] || !to['state'] || !to['home_number'] || !to['zip'] || !(to['city'] || to['street']);
    if (refused.length || missing) throw new Refused({ status: 'validation', message: say(language, INCOMPLETE) });
    // `requested` is never cleared here, not even once the profile is verified, so a person gets
    // one letter.
    if (me.verification.requested) throw new Refused({ message: say(language, ORDERED) });
    if (!free) {
      // No `stickers` at all means none; 1.5 is within the range and is refused for not being
      // whole.
      const stickers = number(0, 999)(body['stickers'] ?? 0);
      if (stickers === undefined || !Number.isInteger(stickers)) throw new Refused({ status: 'validation' });
      // Two stickers make 299 + 2 * 99 = 497 cents, so the app has to send a `value` of 4.97.
      const cents = toCents(PRICES.price_verification)! + stickers * toCents(PRICES.price_sticker)!;
      // What was shown is what is charged.
      if (toCents(body['value']) !== cents) throw new Refused({ message: say(language, OTHER_PRICE) });
      // If the payment throws, nothing below runs and the order can be tried again.
      ledger(backend.town).pay(me.id, null, cents, 'verification');
    }
    // Codes run from 00000 to 99999: a drawn 42 becomes "00042". They are compared as text, so the
    // zeros count.
    const code = String(randomInt(100_000)).padStart(5, '0');
    const now = new Date().toISOString();
    me.verification = { requested: now, sent: now, done: null, code };
    outbox(backend.town).send({
      to: `${to['name']} ${to['last_name']}, ${to['street']} ${to['home_number']}, ${to['zip']} ${to['city']}, ${to['state']}, ${to['country']}`,
      subject: say(language, LETTER_SUBJECT), text: say(language, LETTER, { code }), code,
    });
    return {};
  }

  // Here `status` is a boolean, not the usual word.
  backend.route('GET /user/verify/check/', ({ me }) => ({ status: isFree(me) }));
  backend.route('POST /user/verify/', ({ me, body, language }) => once(backend, me, body['token'], () => order(me, body, language, false)));
  backend.route('POST /user/verify/free/', ({ me, body, language }) => {
    // Has to be checked before `order`, which with `free` set looks at neither the price nor the
    // stickers.
    if (!isFree(me)) throw new Refused({ message: say(language, OTHER_PRICE) });
    return once(backend, me, body['token'], () => order(me, body, language, true));
  });

  backend.route('PUT /user/verify/', ({ me, body, language }) => {
    // The app shows `errors` under the boxes as it comes, so here it is a text.
    const refuse = (text: Text) => ({ status: 'error', errors: say(language, text), message: say(language, text) });
    // The answer to the right code may have got lost.
    if (me.verification.done) return { message: say(language, VERIFIED) };
    // Asked before the code is compared, so once the tries are used up even the right code is
    // refused.
    if (guesses(backend.town).exhausted(String(me.id))) return refuse(TOO_MANY);
    // Without an open code nothing that is entered can match.
    if (!me.verification.code || body['code'] !== me.verification.code) {
      guesses(backend.town).fail(String(me.id));
      return refuse(WRONG_CODE);
    }
    // `done` lets a repeated request succeed above, and without its code the letter is good for
    // nothing more.
    me.verification = { ...me.verification, done: new Date().toISOString(), code: '' };
    me.verified = true;
    return { message: say(language, VERIFIED) };
  });
}

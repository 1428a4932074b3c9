// Card top-ups. The test card of a local backend always pays, so a prepared session counts as paid when the app returns.
import { randomUUID } from 'node:crypto';
import { LEAST_TOP_UP_CENTS, TEST_CARDS } from '../../contract/words.ts';
import { refusal } from '../server/answers.ts';
import { type Backend, ofTown, Refused } from '../server/backend.ts';
import { text } from '../server/fields.ts';
import type { Person } from '../town/town.ts';
import { ledger, toCents } from './ledger.ts';

/** By session id: whose it is, and how much it adds. */
const sessions = ofTown(() => new Map<string, { userId: number; cents: number }>());

/** What has been credited, by user and id: sent again, it changes nothing. */
const paid = ofTown(() => new Set<string>());

export function cardPayments(backend: Backend): void {
  /** With the amount of its session, if there is one, whatever the phone names. */
  const credit = (me: Person, id: string, cents: number): void => {
    paid(backend.town).add(`${me.id} ${id}`);
    sessions(backend.town).delete(id);
    ledger(backend.town).credit(me.id, cents, 'top-up');
  };

  backend.route('POST /wallet/prepare-stripe', ({ me, body }) => {
    const cents = toCents(body['value']);
    if (!cents || cents < LEAST_TOP_UP_CENTS) {
      throw refusal('Add at least $5');
    }
    const id = `cs_test_${randomUUID()}`;
    sessions(backend.town).set(id, { userId: me.id, cents });
    return { session: { id, payment_intent: `pi_test_${randomUUID()}` } };
  });

  backend.route('POST /wallet/verify-stripe', ({ me, body }) => {
    const id = String(body['token']);
    if (paid(backend.town).has(`${me.id} ${id}`)) return;
    const session = sessions(backend.town).get(id);
    if (session?.userId !== me.id) {
      throw refusal('This payment was not found');
    }
    credit(me, id, session.cents);
  });

  // The provider's payment sheet, which a browser plays. Only one of the two providers prepares a session.
  backend.route('POST /card-payment/', ({ me, body }) => {
    const id = text(100)(body['payment']);
    if (!id) throw new Refused({ status: 'validation' });
    if (paid(backend.town).has(`${me.id} ${id}`)) return;
    const session = sessions(backend.town).get(id);
    const cents = session ? session.cents : toCents(body['value']);
    if (body['card'] !== TEST_CARDS.accepted || !cents || cents < LEAST_TOP_UP_CENTS || (session && session.userId !== me.id)) {
      throw refusal('The card was declined');
    }
    credit(me, id, cents);
  });
}

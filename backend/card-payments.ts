// Card top-ups. The test card of a local backend always pays, so a prepared session counts as paid when the app returns.
import { randomUUID } from 'node:crypto';
import { refusal } from './answers.ts';
import { type Backend, ofTown } from './backend.ts';
import { ledger, toCents } from './ledger.ts';

/** What a top-up has at least. */
export const LEAST_TOP_UP_CENTS = 500;

/** By session id: whose it is, and how much it adds. */
const sessions = ofTown(() => new Map<string, { userId: number; cents: number }>());

export function cardPayments(backend: Backend): void {
  backend.route('POST /wallet/prepare-stripe', ({ me, body }) => {
    const cents = toCents(body['value']);
    if (!cents || cents < LEAST_TOP_UP_CENTS) {
      throw refusal({ en: 'Add at least $5', pl: 'Doładuj co najmniej $5', ar: 'أضف 5 دولارات على الأقل' });
    }
    const id = `cs_test_${randomUUID()}`;
    sessions(backend.town).set(id, { userId: me.id, cents });
    return { session: { id, payment_intent: `pi_test_${randomUUID()}` } };
  });

  backend.route('POST /wallet/verify-stripe', ({ me, body }) => {
    const id = String(body['token']);
    const session = sessions(backend.town).get(id);
    if (session?.userId !== me.id) {
      throw refusal({ en: 'This payment was not found', pl: 'Nie znaleziono tej płatności', ar: 'لم يتم العثور على هذه الدفعة' });
    }
    // Credited once, with the amount that was paid, whatever the phone names.
    sessions(backend.town).delete(id);
    ledger(backend.town).credit(me.id, session.cents, 'top-up');
  });
}

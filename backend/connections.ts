// Before a call or job runs: can it be had, is somebody calling, what will it cost.
import { randomUUID } from 'node:crypto';
import { otherPerson, refusal } from './answers.ts';
import type { Backend } from './backend.ts';
import { ledger } from './ledger.ts';
import { pendingCalls, pendingConnection } from './presence.ts';

/** A connection starts only with a dollar in the wallet. */
export const LEAST_CENTS = 100;

export function connections(backend: Backend): void {
  const { people } = backend;

  backend.route('POST /connection/prepare/in-person/:id', ({ me, params }) => {
    const person = otherPerson(backend, me, params['id']);
    const { status_title, active_now } = people.presence(person);
    const ringing = pendingCalls(backend.town).at(person.id);
    if (!person.is_drovante || status_title !== 'free' || !active_now || people.areBlocked(me.id, person.id) || (ringing && ringing.caller !== me.id)) {
      throw refusal({ en: 'This user cannot be reached now', pl: 'Ten użytkownik jest teraz nieosiągalny', ar: 'لا يمكن الوصول إلى هذا المستخدم الآن' });
    }
    if (ledger(backend.town).balance(me.id).spendable < LEAST_CENTS) {
      throw refusal({ en: 'Add credit to your account first', pl: 'Najpierw doładuj konto', ar: 'أضف رصيدًا إلى حسابك أولًا' }, 'money');
    }
    pendingCalls(backend.town).start(me.id, person.id, 'location');
    return { uuid: randomUUID() };
  });

  backend.route('POST /connection/incoming/check/', ({ me }) => {
    const connection = pendingConnection(backend, me);
    return { status: !!connection, connection, user: connection?.caller ?? null };
  });

  // The called side asks whether the caller still waits.
  backend.route('POST /disconnect/check/:id', ({ me }) => pendingCalls(backend.town).at(me.id) ? {} : { status: 'canceled' });

  backend.route('POST /connection/both-online/', ({ me, body }) => {
    const ids = [Number(body['user1']), Number(body['user2'])];
    const other = otherPerson(backend, me, ids.find(id => id !== me.id));
    if (!ids.includes(me.id) || people.areBlocked(me.id, other.id)) {
      throw refusal({ en: 'This connection is not yours', pl: 'To nie jest twoje połączenie', ar: 'هذا الاتصال لا يخصك' });
    }
    const drovante = [other, me].find(person => person.is_drovante);
    return { price: ids.every(id => backend.hub.isConnected(id)) ? drovante?.profile.price ?? null : null };
  });
}

// Requests around a connection: can it be had, is somebody calling, what does it cost.
import { randomUUID } from 'node:crypto';
import { otherPerson, refusal } from '../answers.ts';
import { type Backend, Refused } from '../backend.ts';
import { obstacle } from './availability.ts';
import { calls, pendingConnection } from './calls.ts';

export function callRequests(backend: Backend): void {
  // The waiting screen is before the caller: nobody else gets through to this person for a moment.
  backend.route('POST /user/status/pre-call/:id', ({ me, params }) => {
    const called = otherPerson(backend, me, params['id']);
    // Who has agreed on a price calls whatever presence the other has chosen.
    if (obstacle(backend, me, called, true)) throw new Refused({ status: 'error' });
    calls(backend.town).mark(me.id, called.id);
  });
  backend.route('POST /user/status/pre-call/cancel/:id', ({ me, params }) => calls(backend.town).unmark(me.id, Number(params['id'])));

  backend.route('POST /connection/prepare/in-person/:id', ({ me, params }) => {
    const person = otherPerson(backend, me, params['id']);
    const reason = obstacle(backend, me, person);
    if (reason === 'money') {
      throw refusal({ en: 'Add credit to your account first', pl: 'Najpierw doładuj konto', ar: 'أضف رصيدًا إلى حسابك أولًا' }, 'money');
    }
    if (reason) {
      throw refusal({ en: 'This user cannot be reached now', pl: 'Ten użytkownik jest teraz nieosiągalny', ar: 'لا يمكن الوصول إلى هذا المستخدم الآن' });
    }
    calls(backend.town).mark(me.id, person.id, 'location');
    return { uuid: randomUUID() };
  });

  backend.route('POST /connection/incoming/check/', ({ me }) => {
    const connection = pendingConnection(backend, me);
    return { status: !!connection, connection, user: connection?.caller ?? null };
  });

  // The called side asks whether the caller still waits.
  backend.route('POST /disconnect/check/:id', ({ me }) => calls(backend.town).ringingAt(me.id) ? {} : { status: 'canceled' });

  // Whether somebody is there is told to the other one of their call alone.
  backend.route('POST /connection/both-online/', ({ me, body }) => {
    const ids = [Number(body['user1']), Number(body['user2'])];
    const call = calls(backend.town).of(me.id);
    const areInCall = !!call && ids.includes(call.client) && ids.includes(call.drovante);
    return { price: areInCall && ids.every(id => backend.hub.isConnected(id)) ? call.hourlyPrice : null };
  });
}

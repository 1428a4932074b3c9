// Asking for a connection: can it be had, what does it cost, who rings where, and which device says yes.
import { randomUUID } from 'node:crypto';
import type { BackendEvents } from '../../contract/events.ts';
import { LEAST_CONNECTION_CENTS, ownRoom } from '../../contract/words.ts';
import { otherPerson, refusal } from '../server/answers.ts';
import { type Backend, Refused } from '../server/backend.ts';
import type { Person } from '../town/town.ts';
import { ledger } from '../wallet/ledger.ts';
import { dropAgreement, takeAgreement } from './agreements.ts';
import { announceBoth, connections, pendingConnection } from './connections.ts';
import { endWhenSilent } from './ending.ts';

const platform = (word: unknown): 'ios' | 'android' => word === 'ios' ? 'ios' : 'android';
const device = (id: unknown): string => String(id ?? '').slice(0, 100);

/** Why `me` cannot have a connection with this person now. Who has just agreed on a price is there, whatever presence they chose. */
export function obstacle(backend: Backend, me: Person, person: Person, agreed = false): 'money' | 'unavailable' | null {
  const { people, town } = backend;
  const mark = connections(town).markOn(person.id);
  const { status_title, active_now } = people.presence(person);
  const isThere = agreed || (status_title === 'free' && active_now);
  if (!person.is_drovante || person.blocked || person === me || !isThere || people.isTaken(person.id) || people.isTaken(me.id)
    || people.areBlocked(me.id, person.id) || (mark && mark.caller !== me.id)) return 'unavailable';
  return ledger(town).balance(me.id).spendable < LEAST_CONNECTION_CENTS ? 'money' : null;
}

/** Places a video call. */
export function ring(backend: Backend, client: Person, drovante: Person, hourlyPrice = drovante.profile.price): void {
  const call = connections(backend.town).place({ kind: 'video', client: client.id, drovante: drovante.id, hourlyPrice });
  // Tests let people call who have no app open.
  if (!backend.hub.isConnected(client.id)) call.heard.set(client.id, Infinity);
  announceBoth(backend, call);
  endWhenSilent(backend, call);
}

export function askingForConnections(backend: Backend): void {
  const { hub, people } = backend;
  const known = () => connections(backend.town);

  people.addEngagements(userId => !!known().of(userId));

  // The waiting screen is before the caller: nobody else gets through to this person for a moment.
  backend.route('POST /user/status/pre-call/:id', ({ me, params }) => {
    const called = otherPerson(backend, me, params['id']);
    // Who has agreed on a price calls whatever presence the other has chosen.
    if (obstacle(backend, me, called, true)) throw new Refused({ status: 'error' });
    known().mark(me.id, called.id);
  });
  backend.route('POST /user/status/pre-call/cancel/:id', ({ me, params }) => {
    known().unmark(me.id, Number(params['id']));
    dropAgreement(backend, me.id, Number(params['id']));
  });

  backend.route('POST /connection/prepare/in-person/:id', ({ me, params }) => {
    const person = otherPerson(backend, me, params['id']);
    const reason = obstacle(backend, me, person);
    if (reason === 'money') {
      throw refusal('Add credit to your account first', 'money');
    }
    if (reason) {
      throw refusal('This user cannot be reached now');
    }
    known().mark(me.id, person.id, 'location');
    return { uuid: randomUUID() };
  });

  backend.route('POST /connection/incoming/check/', ({ me }) => {
    const connection = pendingConnection(backend, me);
    return { status: !!connection, connection, user: connection?.caller ?? null };
  });

  // The called side asks whether the caller still waits.
  backend.route('POST /disconnect/check/:id', ({ me }) => known().ringingAt(me.id) ? {} : { status: 'canceled' });

  hub.on('connection-start', ({ me, socket }, sent) => {
    const drovante = backend.town.people.get(Number(sent.receiver));
    const agreed = sent.from_make_deal ? takeAgreement(backend, { client: me.id, drovante: Number(sent.receiver), kind: 'video' }) : undefined;
    const refuse = (hourly_price?: number): never => {
      const refused: BackendEvents['connection-cancel'] = { room: ownRoom(me.id), caller: me.id, receiver: Number(sent.receiver), hourly_price };
      socket.emit('connection-cancel', refused);
      throw new Refused({ status: 'error' });
    };
    if (!drovante || !!sent.from_make_deal !== !!agreed || obstacle(backend, me, drovante, !!agreed)) return refuse();
    const { price } = drovante.profile;
    if (!agreed && Number(sent.hourly_price) !== price) {
      // The caller is asked and may call again.
      known().unmark(me.id, drovante.id);
      return refuse(price);
    }
    ring(backend, me, drovante, agreed?.price);
    hub.toUser(drovante.id, 'connection-start', {
      room: ownRoom(me.id), caller: me.id, receiver: drovante.id, platform: platform(sent.platform), from_make_deal: !!agreed,
      ...(agreed && { hourly_price: agreed.price }),
    });
  });

  // A job: asked for through its own request, or agreed in the chat.
  hub.on('location-connection-start', ({ me }, sent) => {
    const drovante = Number(sent.receiver);
    const agreed = sent.from_make_deal ? takeAgreement(backend, { client: me.id, drovante, kind: 'person' }) : undefined;
    if (agreed) known().mark(me.id, drovante, 'location');
    const mark = known().markOn(drovante);
    if (!!sent.from_make_deal !== !!agreed || mark?.caller !== me.id || mark.kind !== 'location') throw new Refused({ status: 'error' });
    hub.toUser(drovante, 'location-connection-start', {
      room: ownRoom(drovante), caller: me.id, receiver: drovante, from_make_deal: !!agreed,
      ...(agreed && { uuid: device(sent.uuid), hourly_price: agreed.price }),
    });
  });

  hub.on('connection-accept', ({ me, socket }, sent) => {
    const [call, caller] = [known().of(me.id), Number(sent.caller)];
    // Two devices answer at once, or one declines: whose word comes too late must let go of its camera.
    if (call?.drovante !== me.id || call.client !== caller) {
      const ended: BackendEvents['connection-canceled'] = { room: ownRoom(me.id), caller: me.id, receiver: caller };
      socket.emit('connection-canceled', ended);
      throw new Refused({ status: 'error' });
    }
    if (call.accepted) {
      const taken: BackendEvents['connection-accepted'] = { caller: me.id, deviceId: '' };
      if (call.answeredBy !== socket.id) socket.emit('connection-accepted', taken);
      throw new Refused({ status: 'error' });
    }
    call.accepted = true;
    call.answeredBy = socket.id;
    for (const id of call.heard.keys()) call.heard.set(id, Date.now());
    hub.toUser(call.client, 'connection-accept', {
      room: ownRoom(call.client), caller: call.client, receiver: me.id, platform: platform(sent.platform),
    });
  });
  hub.on('connection-accepted', ({ me, socket }, sent) => {
    if (known().accepted(me.id)?.answeredBy !== socket.id) throw new Refused({ status: 'error' });
    hub.toUser(me.id, 'connection-accepted', { caller: me.id, deviceId: device(sent.deviceId) }, socket);
  });
  hub.on('connection-canceled-my-devices', ({ me, socket }, sent) =>
    hub.toUser(me.id, 'connection-canceled-my-devices', { caller: me.id, deviceId: device(sent.deviceId) }, socket));
}

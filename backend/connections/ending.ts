// How a connection ends: declined, withdrawn, paid for, or because one of the two is gone.
import { ownRoom } from '../../contract/words.ts';
import { noteCall } from '../chat/chat.ts';
import { notify, notifyOfPayment } from '../notifications/notifications.ts';
import { type Backend, Refused } from '../server/backend.ts';
import type { Person } from '../town/town.ts';
import { toDollars } from '../wallet/ledger.ts';
import { announceBoth, type Connection, connections, costInCents, otherOf, paidSeconds } from './connections.ts';
import { book, paidConnections } from './paid-connections.ts';

/** The caller's screen ends an unanswered call after 45 s; this is for one that can't any more. */
const RING_MS = 50_000;
const LOST_CALLER_MS = 5_000;
/** A tip can be told for so long after the connection. */
const SUMMARY_MS = 10 * 60_000;

/** `caller` is the one who hears it. */
const toldTo = (id: number, connection: Connection) => ({ room: ownRoom(id), caller: id, receiver: otherOf(connection, id) });

/** It is over and paid for. Both pages then find its transaction; who did not end it hears of it. */
export function settle(backend: Backend, connection: Connection, endedBy?: number): void {
  if (!connections(backend.town).end(connection)) return;
  const { kind, client, drovante, hourlyPrice, readyAt, video } = connection;
  // Each gives a sign of life every second. Nobody pays for the time in which one of them was gone for good.
  const together = readyAt ? Math.max(0, Math.min(Date.now(), ...connection.heard.values()) - readyAt) : 0;
  connection.paidSeconds = paidSeconds(connection.paidSeconds, together, backend.options.freeSeconds);
  const paid = book(backend, {
    type: `payment-${kind}`, client, drovante, hourlyPrice, video, cents: costInCents(connection), seconds: Math.round(together / 1000),
  });
  announceBoth(backend, connection);
  for (const id of [client, drovante].filter(each => each !== endedBy)) {
    backend.hub.toUser(id, 'connection-end', { ...toldTo(id, connection), drovantion_type: kind });
  }
  for (const id of [client, drovante]) noteCall(backend, id, otherOf(connection, id), 'connection-accept');
  notifyOfPayment(backend, paid);
}

/** It comes to nothing: declined, withdrawn or unanswered. Nothing is charged. */
function cancel(backend: Backend, connection: Connection, endedBy?: number): void {
  if (!connections(backend.town).end(connection)) return;
  announceBoth(backend, connection);
  if (!connection.accepted && endedBy !== connection.drovante) noteCall(backend, connection.drovante, connection.client, 'connection-cancel');
}

/** As `cancel`, when the caller's device can't tell anybody any more. */
function giveUp(backend: Backend, connection: Connection): void {
  const { kind, client, drovante } = connection;
  cancel(backend, connection);
  for (const id of [client, drovante]) backend.hub.toUser(id, 'connection-canceled', toldTo(id, connection));
  notify(backend, { type: 'connection-cancel', sender: drovante, user: client, connectionType: kind, canceledBy: client });
}

/** Watches over a connection until it has ended. */
export function endWhenSilent(backend: Backend, connection: Connection): void {
  const timer = setInterval(() => {
    if (!connections(backend.town).has(connection)) clearInterval(timer);
    else endIfSilent(backend, connection);
  }, 500).unref();
}

function endIfSilent(backend: Backend, connection: Connection): void {
  const { accepted, client, drovante, heard, placedAt } = connection;
  const now = Date.now();
  const silence = (userId: number): number => now - (heard.get(userId) ?? 0);
  if (accepted) {
    if (Math.max(silence(client), silence(drovante)) > backend.options.awaySeconds * 1000) settle(backend, connection);
    return;
  }
  if (backend.hub.isConnected(client)) heard.set(client, now);
  if (now - placedAt > RING_MS || silence(client) > LOST_CALLER_MS) giveUp(backend, connection);
}

export function endingConnections(backend: Backend): void {
  const { hub, people } = backend;
  const known = () => connections(backend.town);

  people.whenStatusChanges(person => {
    const connection = known().of(person.id);
    if (!connection || connection.accepted || connection.drovante !== person.id || person.status === 'free') return;
    cancel(backend, connection, person.id);
    for (const id of [connection.client, connection.drovante]) hub.toUser(id, 'connection-cancel', toldTo(id, connection));
  });
  people.whenLeaving(person => {
    const connection = known().of(person.id);
    if (connection?.accepted) settle(backend, connection);
    else if (connection) giveUp(backend, connection);
  });

  /** The connection that the record speaks of. A late word about an earlier one does nothing to this one. */
  const connectionWith = (me: Person, other: unknown): Connection => {
    const connection = known().of(me.id);
    if (!connection || otherOf(connection, me.id) !== Number(other)) throw new Refused({ status: 'error' });
    connection.heard.set(me.id, Date.now());
    return connection;
  };

  hub.on('connection-cancel', ({ me }, sent) => {
    const call = connectionWith(me, sent.caller);
    // It crossed with the other's yes: then the caller is gone, but a device that did not answer has no say.
    if (call.readyAt || (call.accepted && call.drovante === me.id)) throw new Refused({ status: 'error' });
    const other = otherOf(call, me.id);
    cancel(backend, call, me.id);
    hub.toUser(other, call.accepted ? 'connection-canceled' : 'connection-cancel', toldTo(other, call));
  });
  hub.on('connection-canceled', ({ me }, sent) => {
    const call = connectionWith(me, sent.caller);
    const other = otherOf(call, me.id);
    // Who has talked also pays.
    if (call.readyAt) return settle(backend, call, me.id);
    cancel(backend, call, me.id);
    hub.toUser(other, 'connection-canceled', toldTo(other, call));
  });
  hub.on('connection-end', ({ me }, sent) => {
    const call = connectionWith(me, sent.caller);
    if (!call.accepted) throw new Refused({ status: 'error' });
    settle(backend, call, me.id);
  });

  // The Drovante reads what was really given.
  hub.on('location-set-tip', ({ me }, { receiver }) => {
    const [last] = paidConnections(backend.town).of(me.id);
    if (last?.client !== me.id || last.drovante !== Number(receiver) || Date.now() - last.at > SUMMARY_MS) throw new Refused({ status: 'error' });
    hub.toUser(last.drovante, 'location-set-tip', {
      room: ownRoom(last.drovante), caller: me.id, receiver: last.drovante, tip: toDollars(last.tip ?? 0), stars: last.stars ?? 0,
    });
  });
}

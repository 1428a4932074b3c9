// What a call costs, and how it ends.
import { ownRoom } from '../../contract/words.ts';
import type { Backend } from '../backend.ts';
import { noteCall } from '../chat.ts';
import { notify, notifyOfPayment } from '../notifications.ts';
import { book } from '../paid-connections.ts';
import { type Call, calls, costInCents, otherOf } from './calls.ts';

/**
 * The paid seconds that a Drovante's clock may claim: no more than have passed here since both were ready, less the
 * free ones. A second that has begun counts, since their clocks and ours don't tick together.
 */
export function paidSeconds(claimed: number, msSinceReady: number, freeSeconds: number): number {
  if (!(claimed > 0)) return 0;
  return Math.max(0, Math.min(Math.floor(claimed), Math.ceil(msSinceReady / 1000) - freeSeconds));
}

/** How both are shown follows from the call. */
export function announceBoth({ town, people }: Backend, { client, drovante }: Call): void {
  for (const id of [client, drovante]) {
    const person = town.people.get(id);
    if (person) people.announce(person);
  }
}

/** The call is over and paid for. Both pages then find its transaction; who did not end it hears of it. */
export function settle(backend: Backend, call: Call, endedBy?: number): void {
  if (!calls(backend.town).end(call)) return;
  const { client, drovante, hourlyPrice, readyAt, video } = call;
  // Each gives a sign of life every second. Nobody pays for the time in which one of them was gone for good.
  const together = readyAt ? Math.max(0, Math.min(Date.now(), ...call.heard.values()) - readyAt) : 0;
  call.paidSeconds = paidSeconds(call.paidSeconds, together, backend.options.freeSeconds);
  const connection = book(backend, {
    type: 'payment-video', client, drovante, hourlyPrice, video, cents: costInCents(call), seconds: Math.round(together / 1000),
  });
  announceBoth(backend, call);
  for (const id of [client, drovante].filter(each => each !== endedBy)) {
    backend.hub.toUser(id, 'connection-end', { room: ownRoom(id), caller: id, receiver: otherOf(call, id), drovantion_type: 'video' });
  }
  for (const id of [client, drovante]) noteCall(backend, id, otherOf(call, id), 'connection-accept');
  notifyOfPayment(backend, connection);
}

/** The call comes to nothing: declined, withdrawn or unanswered. Nothing is charged. */
export function cancel(backend: Backend, call: Call, endedBy?: number): void {
  if (!calls(backend.town).end(call)) return;
  announceBoth(backend, call);
  if (!call.accepted && endedBy !== call.drovante) noteCall(backend, call.drovante, call.client, 'connection-cancel');
}

/** As `cancel`, when the caller's device can't tell anybody any more. */
export function giveUp(backend: Backend, call: Call): void {
  const { client, drovante } = call;
  cancel(backend, call);
  for (const id of [client, drovante]) {
    backend.hub.toUser(id, 'connection-canceled', { room: ownRoom(id), caller: id, receiver: otherOf(call, id) });
  }
  notify(backend, { type: 'connection-cancel', sender: drovante, user: client, connectionType: 'video', canceledBy: client });
}

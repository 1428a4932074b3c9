// The live events of a call. Whatever a record claims, the sender is who signed in, and the other party of their call hears it.
import type { AppEvent, AppEvents, BackendEvent, BackendEvents } from '../../contract/events.ts';
import { ownRoom, pairRoom } from '../../contract/words.ts';
import { type Backend, Refused } from '../backend.ts';
import { ledger, toDollars } from '../ledger.ts';
import { paidConnections } from '../paid-connections.ts';
import type { Person } from '../town.ts';
import { takeAgreement } from './agreements.ts';
import { obstacle } from './availability.ts';
import { type Call, calls, costInCents, otherOf } from './calls.ts';
import { announceBoth, cancel, giveUp, paidSeconds, settle } from './settle.ts';

/** The caller's screen ends an unanswered call after 45 s; this is for one that can't any more. */
const RING_MS = 50_000;
/**
 * While a call rings, watch() renews the caller's sign of life as long as they are connected, so
 * this counts from when their connection was last seen.
 */
const LOST_CALLER_MS = 5_000;
/** A tip can be told for so long after the call. */
const SUMMARY_MS = 10 * 60_000;

/**
 * Whatever isn't exactly 'ios', a missing word included, counts as 'android'.
 */
const platform = (word: unknown): 'ios' | 'android' => word === 'ios' ? 'ios' : 'android';
const camera = (index: unknown): 0 | 1 => Number(index) === 1 ? 1 : 0;
const text = (value: unknown, longest: number): string => String(value ?? '').slice(0, longest);

/** Places the call and watches over it until it has ended. */
export function ring(backend: Backend, client: Person, drovante: Person, hourlyPrice = drovante.profile.price): void {
  // The price is fixed for the whole call here. A later change to the profile doesn't reach it.
  const call = calls(backend.town).place(client.id, drovante.id, hourlyPrice);
  // Tests let people call who have no app open.
  if (!backend.hub.isConnected(client.id)) call.heard.set(client.id, Infinity);
  announceBoth(backend, call);
  // However the call ends, the next tick finds it gone and stops the timer, so the code that ends
  // calls needn't know of it. unref() lets the process exit while a call is still watched.
  const timer = setInterval(() => {
    if (!calls(backend.town).has(call)) clearInterval(timer);
    else watch(backend, call);
  }, 500).unref();
}

function watch(backend: Backend, call: Call): void {
  const now = Date.now();
  // The Infinity that ring() sets gives a silence of minus infinity, which passes no limit. A user
  // without an entry would count as silent since 1970.
  const silence = (userId: number): number => now - (call.heard.get(userId) ?? 0);
  // Once accepted, an open connection is no longer enough: either side must keep sending call
  // events or signalling, or the call is settled after awaySeconds.
  if (call.accepted) {
    if (Math.max(silence(call.client), silence(call.drovante)) > backend.options.awaySeconds * 1000) settle(backend, call);
    return;
  }
  // Only the caller's silence matters while it rings. The Drovante may be slow to answer, up to
  // RING_MS.
  if (backend.hub.isConnected(call.client)) call.heard.set(call.client, now);
  if (now - call.placedAt > RING_MS || silence(call.client) > LOST_CALLER_MS) giveUp(backend, call);
}

export function callEvents(backend: Backend): void {
  const { hub, people, signalling } = backend;
  // The calls are looked up at each use, so the handlers follow whatever town the backend holds at
  // that moment.
  const known = () => calls(backend.town);

  // A ringing call engages both sides just as an accepted one does.
  people.addEngagements(userId => !!known().of(userId));

  // Signals pass only between the two sides of an accepted call, and each one that passes is also
  // a sign of life for watch().
  signalling.allow((sender, receiver) => {
    const call = known().accepted(sender);
    if (!call || otherOf(call, sender) !== receiver) return false;
    call.heard.set(sender, Date.now());
    return true;
  });

  people.whenStatusChanges(person => {
    const call = known().of(person.id);
    // Only the called side of a call that still rings goes on from here: leaving 'free' declines
    // it. A change by the caller, or during an accepted call, ends nothing.
    if (!call || call.accepted || call.drovante !== person.id || person.status === 'free') return;
    cancel(backend, call, person.id);
    // In these events `caller` is whoever receives the event, not who placed the call. With client
    // 7 and Drovante 9, user 7 gets caller 7 and receiver 9, and user 9 gets caller 9 and receiver
    // 7.
    for (const id of [call.client, call.drovante]) {
      hub.toUser(id, 'connection-cancel', { room: ownRoom(id), caller: id, receiver: otherOf(call, id) });
    }
  });
  people.whenLeaving(person => {
    const call = known().of(person.id);
    if (call?.accepted) settle(backend, call);
    else if (call) giveUp(backend, call);
  });

  // The request

  hub.on('connection-start', ({ me, socket }, sent) => {
    const drovante = backend.town.people.get(Number(sent.receiver));
    const agreed = sent.from_make_deal ? takeAgreement(backend, { client: me.id, drovante: Number(sent.receiver), kind: 'video' }) : undefined;
    // Only the socket that asked hears the cancel, not the caller's other devices. The throw then
    // ends the handler, so no call is placed.
    const refuse = (hourly_price?: number): never => {
      const refused: BackendEvents['connection-cancel'] = { room: ownRoom(me.id), caller: me.id, receiver: Number(sent.receiver), hourly_price };
      socket.emit('connection-cancel', refused);
      throw new Refused({ status: 'error' });
    };
    // A deal that is claimed but not found is refused rather than treated as an ordinary call at
    // the profile's price. A lack of money is refused here in the same way as absence.
    if (!drovante || !!sent.from_make_deal !== !!agreed || obstacle(backend, me, drovante, !!agreed)) return refuse();
    const { price } = drovante.profile;
    if (!agreed && Number(sent.hourly_price) !== price) {
      // The caller is asked and may call again.
      known().unmark(me.id, drovante.id);
      // The cancel carries the present price. If the caller's screen showed 40 and the profile now
      // says 45, then 45 goes back; the other refusals name no price.
      return refuse(price);
    }
    // The call has to exist before the Drovante hears of it, since their answer is looked up among
    // the running calls. Without an agreement the price is undefined and ring() takes the
    // profile's.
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
    // An agreed job had no request of its own to leave a mark, so it gets one here. The check
    // below then holds for both ways in.
    if (agreed) known().mark(me.id, drovante, 'location');
    const mark = known().markOn(drovante);
    // A mark lasts a minute, so a job that is announced later than that after its request is
    // refused.
    if (!!sent.from_make_deal !== !!agreed || mark?.caller !== me.id || mark.type !== 'location') throw new Refused({ status: 'error' });
    hub.toUser(drovante, 'location-connection-start', {
      room: ownRoom(drovante), caller: me.id, receiver: drovante, from_make_deal: !!agreed,
      ...(agreed && { uuid: text(sent.uuid, 100), hourly_price: agreed.price }),
    });
  });

  /** The call that the record speaks of. A late word about an earlier one does nothing to this one. */
  const callWith = (me: Person, other: unknown): Call => {
    // `other` is the other party, whichever side `me` is on. A missing or malformed id becomes
    // NaN, which equals no id, and is refused.
    const call = known().of(me.id);
    if (!call || otherOf(call, me.id) !== Number(other)) throw new Refused({ status: 'error' });
    call.heard.set(me.id, Date.now());
    return call;
  };

  hub.on('connection-accept', ({ me, socket }, sent) => {
    const [call, caller] = [known().of(me.id), Number(sent.caller)];
    // Two devices answer at once, or one declines: whose word comes too late must let go of its camera.
    if (call?.drovante !== me.id || call.client !== caller) {
      const ended: BackendEvents['connection-canceled'] = { room: ownRoom(me.id), caller: me.id, receiver: caller };
      socket.emit('connection-canceled', ended);
      throw new Refused({ status: 'error' });
    }
    // Another device of the Drovante learns that the call is taken. The one that answered gets
    // only the error if it says yes twice, so it doesn't drop its own call.
    if (call.accepted) {
      const taken: BackendEvents['connection-accepted'] = { caller: me.id, deviceId: '' };
      if (call.answeredBy !== socket.id) socket.emit('connection-accepted', taken);
      throw new Refused({ status: 'error' });
    }
    call.accepted = true;
    // The socket is kept because only this device may send 'connection-accepted' afterwards.
    call.answeredBy = socket.id;
    // Both sides start afresh under the stricter rule for accepted calls. This also replaces the
    // Infinity of a caller who had no app open, so their silence counts from now on.
    for (const id of call.heard.keys()) call.heard.set(id, Date.now());
    hub.toUser(call.client, 'connection-accept', {
      room: ownRoom(call.client), caller: call.client, receiver: me.id, platform: platform(sent.platform),
    });
  });
  hub.on('connection-accepted', ({ me, socket }, sent) => {
    if (known().accepted(me.id)?.answeredBy !== socket.id) throw new Refused({ status: 'error' });
    hub.toUser(me.id, 'connection-accepted', { caller: me.id, deviceId: text(sent.deviceId, 100) }, socket);
  });
  // No call is looked up, so this works after the call has ended too. It reaches only the sender's
  // own account.
  hub.on('connection-canceled-my-devices', ({ me, socket }, sent) =>
    hub.toUser(me.id, 'connection-canceled-my-devices', { caller: me.id, deviceId: text(sent.deviceId, 100) }, socket));

  hub.on('connection-cancel', ({ me }, sent) => {
    const call = callWith(me, sent.caller);
    // It crossed with the other's yes: then the caller is gone, but a device that did not answer has no say.
    if (call.readyAt || (call.accepted && call.drovante === me.id)) throw new Refused({ status: 'error' });
    const other = otherOf(call, me.id);
    cancel(backend, call, me.id);
    // The other side is told according to how far the call had come: 'connection-cancel' while it
    // rang, 'connection-canceled' once it was accepted.
    hub.toUser(other, call.accepted ? 'connection-canceled' : 'connection-cancel', { room: ownRoom(other), caller: other, receiver: me.id });
  });
  hub.on('connection-canceled', ({ me }, sent) => {
    const call = callWith(me, sent.caller);
    // Before `readyAt` is set no time has run, so the call is cancelled below instead of settled.
    const other = otherOf(call, me.id);
    // Who has talked also pays.
    if (call.readyAt) return settle(backend, call, me.id);
    cancel(backend, call, me.id);
    hub.toUser(other, 'connection-canceled', { room: ownRoom(other), caller: other, receiver: me.id });
  });

  // The running call

  type Side = 'client' | 'drovante';
  // Unlike callWith(), this takes only accepted calls and doesn't ask for the other party's id.
  // With `side` it also refuses the wrong role. Each event that comes through here puts off the
  // settling in watch().
  const callOf = (me: Person, side?: Side): Call => {
    const call = known().accepted(me.id);
    if (!call || (side && call[side] !== me.id)) throw new Refused({ status: 'error' });
    call.heard.set(me.id, Date.now());
    return call;
  };
  /** What the one sends, the other hears; `read` takes from the record what may pass. */
  const relay = <K extends AppEvent & BackendEvent>(
    event: K, read: (sent: AppEvents[K], other: number, call: Call, me: Person) => Omit<BackendEvents[K], 'room'>, side?: Side,
  ): void => hub.on(event, ({ me }, sent) => {
    // The receiver follows from the sender's own call, never from the record, so an event can't be
    // steered to somebody else.
    const call = callOf(me, side);
    const other = otherOf(call, me.id);
    hub.toUser(other, event, { room: pairRoom(me.id, other), ...read(sent, other, call, me) } as BackendEvents[K]);
  });

  relay('connection-prepare', (_sent, _other, { client, drovante }) =>
    ({ _room: pairRoom(client, drovante), caller: client, receiver: drovante }), 'drovante');
  relay('connection-drovante-online', () => ({}), 'drovante');
  relay('connection-client-online', (_sent, _other, call) => {
    // 'connection-ready' is refused until this is set, so the client's page has to report before
    // the free time can start.
    call.clientOnline = true;
    return {};
  }, 'client');
  relay('camera-switch', ({ activeCamera }) => ({ activeCamera: camera(activeCamera) }), 'drovante');
  relay('camera-switch-ended', ({ activeCamera }) => ({ activeCamera: camera(activeCamera) }), 'drovante');
  relay('missing-internet-ended', () => ({}));
  // The sender's ids are taken from who signed in. Long texts are cut, and a time_token that is
  // zero or no number is replaced by the present time.
  relay('chat-message-push', ({ type, message, time_token }, receiver, _call, me) => ({
    type: text(type, 50), sender: me.id, senderId: me.id, message: text(message, 10_000), receiver, time_token: Number(time_token) || Date.now(), push: 0,
  }));

  // Nothing is renewed here, so a test doesn't count as a sign of life.
  hub.on('connection-test', () => undefined);

  // Both pages are open. However often it is said, there is one free minute.
  hub.on('connection-ready', ({ me }) => {
    const call = callOf(me, 'drovante');
    if (!call.clientOnline) throw new Refused({ status: 'error' });
    // Only the first report sets the time. A repeated one would otherwise start the free time
    // again.
    call.readyAt ??= Date.now();
  });

  hub.on('connection-timer', ({ me }, { timer }) => {
    const call = callOf(me, 'drovante');
    const [hours, minutes, seconds] = [Number(timer?.hours), Number(timer?.minutes), Number(timer?.seconds)] as const;
    // One part that is no number makes the whole sum NaN, so this one test covers all three, and a
    // missing timer as well.
    if (!call.readyAt || !Number.isFinite(hours + minutes + seconds)) throw new Refused({ status: 'error' });
    // The Drovante's clock is only a claim: 0:02:05 makes 125 s, which is weighed against the time
    // since `readyAt` and the free seconds. It has to be stored before the cost is compared with
    // the balance below, as costInCents() reads it.
    call.paidSeconds = paidSeconds(hours * 3600 + minutes * 60 + seconds, Date.now() - call.readyAt, backend.options.freeSeconds);
    hub.toUser(call.client, 'connection-timer', {
      room: ownRoom(me.id), caller: call.client, receiver: call.client,
      timer: {
        seconds, minutes, hours, interval: null, human: text(timer.human, 10), price: text(timer.price, 12), nextPrice: text(timer.nextPrice, 12),
      },
    });
    // The client's page ends the call a second earlier.
    if (costInCents(call) >= ledger(backend.town).balance(call.client).spendable) settle(backend, call);
  });

  hub.on('connection-end', ({ me }, sent) => {
    const call = callWith(me, sent.caller);
    // A call that still rings can't be ended this way; it is cancelled through the events above.
    if (!call.accepted) throw new Refused({ status: 'error' });
    settle(backend, call, me.id);
  });

  // The Drovante reads what was really given.
  hub.on('location-set-tip', ({ me }, { receiver }) => {
    const [last] = paidConnections(backend.town).of(me.id);
    // Only the client of that connection may tell of a tip, and only to its Drovante. With no
    // connection at all the first comparison already fails, so `last` is there from here on.
    if (last?.client !== me.id || last.drovante !== Number(receiver) || Date.now() - last.at > SUMMARY_MS) throw new Refused({ status: 'error' });
    // Tip and stars come from the stored connection, not from the event. What was not given is
    // told as 0.
    hub.toUser(last.drovante, 'location-set-tip', {
      room: ownRoom(last.drovante), caller: me.id, receiver: last.drovante, tip: toDollars(last.tip ?? 0), stars: last.stars ?? 0,
    });
  });
}

// Price offers: a client makes them in the chat, and the Drovante answers the latest one, once and before it runs out.
import { LEAST_CONNECTION_CENTS, MOST_OFFERED_CENTS } from '../../contract/words.ts';
import { agree, isAboutToStart } from '../connections/agreements.ts';
import { obstacle } from '../connections/asking.ts';
import { otherPerson, refusal } from '../server/answers.ts';
import { type Backend, Refused } from '../server/backend.ts';
import { oneOf } from '../server/fields.ts';
import { MINUTE_MS } from '../server/time.ts';
import type { Text } from '../texts/texts.ts';
import { ledger, toCents, toDollars } from '../wallet/ledger.ts';
import { messages, type Offer, postMessage, rowOf, type Sending, type StoredMessage } from './chat.ts';

const VALID_MS = 15 * MINUTE_MS;

const NO_CREDIT: Text = 'Add credit to your account first';
const NO_DROVANTE: Text = "This user doesn't accept offers";
const GONE: Text = 'This offer is no longer valid';
const ANSWERED: Text = 'This offer has already been answered';
const NOT_NOW: Text = "We can't connect you at the moment. The offer stays open.";
const UNSEEN: Text = 'Nobody can call you while you are invisible. Change your status first.';

const isAboutPrice = ({ type }: StoredMessage): boolean => type.startsWith('make-deal');

export function makeOffer(backend: Backend, sending: Sending): StoredMessage {
  const { me, other, body, device } = sending;
  const kind = oneOf(['video', 'person'] as const)(body['drovantion_type']);
  const cents = toCents(body['value']);
  if (!kind || !cents || cents > MOST_OFFERED_CENTS) throw new Refused({ status: 'validation' });
  if (!other.is_drovante) throw refusal(NO_DROVANTE);
  if (ledger(backend.town).balance(me.id).spendable < LEAST_CONNECTION_CENTS) throw refusal(NO_CREDIT, 'money');
  return postMessage(backend, sending, {
    type: 'make-deal', value: toDollars(cents), offer: { kind, until: Date.now() + VALID_MS, madeOn: device },
  });
}

type Answer = NonNullable<Offer['answer']>['type'];
type Answering = Pick<Sending, 'me' | 'other' | 'body' | 'device'>;
type Offered = StoredMessage & { offer: Offer };

/** The offer that a device names, else the latest. */
function offerTo(backend: Backend, { me, other, body }: Answering): Offered {
  const offered = messages(backend.town).between(me.id, other.id)
    .find(({ id, offer }) => offer && (body['offer'] === undefined || id === Number(body['offer'])));
  if (!offered?.offer || offered.to !== me.id) throw refusal(GONE);
  return offered as Offered;
}

/** `mayAnswer` is asked once the offer is known to be open. */
function answer(backend: Backend, type: Answer, answering: Answering, mayAnswer: (offer: Offer) => void): Offered {
  const { me, other, device } = answering;
  const offered = offerTo(backend, answering);
  const { offer } = offered;
  // The device hasn't heard that this was done.
  if (offer.answer?.type === type && offer.answer.device === device) return offered;
  if (offer.answer) throw refusal(ANSWERED);
  if (messages(backend.town).between(me.id, other.id).find(isAboutPrice) !== offered || offer.until <= Date.now()) throw refusal(GONE);
  mayAnswer(offer);
  offer.answer = { type, at: Date.now(), device };
  return offered;
}

export function acceptOffer(backend: Backend, sending: Sending): StoredMessage {
  const { me, other } = sending;
  const { offer, value } = answer(backend, 'make-deal-accept', sending, ({ kind }) => {
    if (kind === 'video' && !backend.people.presence(me).active_now) throw refusal(UNSEEN);
    const isReachable = backend.hub.isConnected(other.id) && !isAboutToStart(backend, other.id);
    if (!isReachable || obstacle(backend, other, me, true)) throw refusal(NOT_NOW);
  });
  if (!offer.answer!.message) agree(backend, { client: other.id, drovante: me.id, kind: offer.kind, price: value!, madeOn: offer.madeOn });
  return offer.answer!.message ??= postMessage(backend, sending, { type: 'make-deal-accept', value });
}

/** The other hears that their offer was declined. */
export function tellDeclined(backend: Backend, sending: Sending): StoredMessage {
  const { me, other } = sending;
  const declined = messages(backend.town).between(me.id, other.id)
    .find(({ to, offer }) => to === me.id && offer?.answer?.type === 'make-deal-cancel' && !offer.answer.message);
  if (!declined) throw refusal(GONE);
  return declined.offer!.answer!.message = postMessage(backend, sending, { type: 'make-deal-cancel', value: 0 });
}

export function offers(backend: Backend): void {
  backend.route('POST /chat/make-deal-cancel/:id', ({ me, params, body, device }) => {
    answer(backend, 'make-deal-cancel', { me, other: otherPerson(backend, me, params['id']), body, device }, () => undefined);
  });

  backend.route('GET /chat/price/:id', ({ me, params }) => {
    const latest = messages(backend.town).between(me.id, Number(params['id'])).find(({ offer }) => offer);
    return latest ? rowOf(backend, latest, me) : null;
  });
}

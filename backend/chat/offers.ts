// Price offers: a client makes them in the chat, and the Drovante answers the latest one, once and before it runs out.
import type { LatestOffer } from '../../contract/replies.ts';
import { LEAST_CONNECTION_CENTS } from '../../contract/words.ts';
import { isAboutToStart, startAgreed } from '../connections/agreements.ts';
import { obstacle } from '../connections/asking.ts';
import { otherPerson, refusal } from '../server/answers.ts';
import { type Backend, Refused } from '../server/backend.ts';
import { oneOf } from '../server/fields.ts';
import type { Text } from '../texts/texts.ts';
import { ledger, toCents, toDollars } from '../wallet/ledger.ts';
import { localTokenOf, messages, postMessage, type Sending, stamp, type StoredMessage } from './chat.ts';

const VALID_MS = 15 * 60_000;
/** $99999.99 an hour. */
const MOST_CENTS = 9_999_999;

const NO_CREDIT: Text = 'Add credit to your account first';
const NO_DROVANTE: Text = "This user doesn't accept offers";
const GONE: Text = 'This offer is no longer valid';
const ANSWERED: Text = 'This offer has already been answered';
const NOT_NOW: Text = "We can't connect you at the moment. The offer stays open.";
const UNSEEN: Text = 'Nobody can call you while you are invisible. Change your status first.';

const isAboutPrice = ({ type }: StoredMessage): boolean => type.startsWith('make-deal');

export function makeOffer(backend: Backend, { me, other, body, device, localToken }: Sending): StoredMessage {
  const kind = oneOf(['video', 'person'] as const)(body['drovantion_type']);
  const cents = toCents(body['value']);
  if (!kind || !cents || cents > MOST_CENTS) throw new Refused({ status: 'validation' });
  if (!other.is_drovante) throw refusal(NO_DROVANTE);
  if (ledger(backend.town).balance(me.id).spendable < LEAST_CONNECTION_CENTS) throw refusal(NO_CREDIT, 'money');
  return postMessage(backend, {
    from: me.id, to: other.id, type: 'make-deal', content: '', value: toDollars(cents), offer: { kind, until: Date.now() + VALID_MS, madeOn: device }, localToken,
  }, device);
}

type Answer = 'make-deal-accept' | 'make-deal-cancel';

/** `mayAnswer` is asked once the offer is known to be open. */
function answer(backend: Backend, type: Answer, { me, other, body, device, localToken }: Sending, mayAnswer: (offer: StoredMessage) => void): StoredMessage {
  const negotiation = messages(backend.town).between(me.id, other.id).filter(isAboutPrice);
  const message = negotiation.find(({ id }) => id === Number(body['offer']));
  if (!message?.offer || message.to !== me.id) throw refusal(GONE);
  const { offer } = message;
  // The device hasn't heard that this was done.
  if (offer.answer?.message.type === type && offer.answer.device === device) return offer.answer.message;
  if (offer.answer) throw refusal(ANSWERED);
  if (negotiation[0] !== message || offer.until <= Date.now()) throw refusal(GONE);
  mayAnswer(message);
  const said = postMessage(backend, { from: me.id, to: other.id, type, content: '', value: message.value, localToken }, device);
  offer.answer = { message: said, device };
  if (type === 'make-deal-accept') {
    startAgreed(backend, { client: other.id, drovante: me.id, kind: offer.kind, price: message.value! }, device, offer.madeOn);
  }
  return said;
}

export const acceptOffer = (backend: Backend, sending: Sending): StoredMessage =>
  answer(backend, 'make-deal-accept', sending, ({ offer }) => {
    const { me, other } = sending;
    if (offer!.kind === 'video' && !backend.people.presence(me).active_now) throw refusal(UNSEEN);
    const isReachable = backend.hub.isConnected(other.id) && !isAboutToStart(backend, other.id);
    if (!isReachable || obstacle(backend, other, me, true)) throw refusal(NOT_NOW);
  });

export function offers(backend: Backend): void {
  backend.route('POST /chat/make-deal-cancel/:id', ({ me, params, body, device }) => {
    const sending: Sending = { me, other: otherPerson(backend, me, params['id']), body, device, localToken: localTokenOf(body) };
    return { chat: stamp(answer(backend, 'make-deal-cancel', sending, () => undefined), me) };
  });

  backend.route('GET /chat/price/:id', ({ me, params }): { offer: LatestOffer | null } => {
    const latest = messages(backend.town).between(me.id, Number(params['id'])).find(({ offer }) => offer);
    if (!latest?.offer) return { offer: null };
    const { id, from: sender, value, offer: { kind, answer: answered } } = latest;
    return { offer: { id, sender, value: value!, drovantion_type: kind, answer: answered ? answered.message.type as Answer : null } };
  });
}

// What devices write into conversations: each kind of message is checked by whoever knows it.
import type { PostMessageReply } from '../../contract/messenger.ts';
import type { ChatMessageType } from '../../contract/records.ts';
import { LONGEST_MESSAGE } from '../../contract/words.ts';
import { otherPerson, refusal } from '../server/answers.ts';
import { answeringIn } from '../server/asking.ts';
import type { Backend } from '../server/backend.ts';
import type { Text } from '../texts/texts.ts';
import { tellOfGift } from '../wallet/gifts.ts';
import { toDollars } from '../wallet/ledger.ts';
import { localTokenOf, messages, postMessage, rowOf, type Sending, stamp, type StoredMessage } from './chat.ts';
import { acceptOffer, makeOffer, tellDeclined } from './offers.ts';
import { sendPicture } from './pictures.ts';

const KINDS: Partial<Record<ChatMessageType, (backend: Backend, sending: Sending) => StoredMessage>> = {
  'chat-message': writeText, 'chat-file': sendPicture, 'send-cash': tellGift,
  'make-deal': makeOffer, 'make-deal-accept': acceptOffer, 'make-deal-cancel': tellDeclined,
};

const BLOCKED: Text = 'Chat disabled';
const NOTHING: Text = 'There is nothing to send';
const TOO_LONG: Text = 'This message is too long';
const NOT_BY_CHAT: Text = 'This cannot be sent as a message';

export function sending(backend: Backend): void {
  backend.route('POST /chat/message/:id', ({ me, params, body, device }): PostMessageReply => answeringIn(me.profile.application_language, () => {
    const localToken = localTokenOf(body);
    const stored = messages(backend.town).repeated(me.id, localToken) ?? write({ me, other: otherPerson(backend, me, params['id']), body, device, localToken });
    return { chat: { ...stamp(stored, me), ...rowOf(backend, stored, me) } };
  }));

  const write = (sending: Sending): StoredMessage => {
    const { me, other, body } = sending;
    if (backend.people.areBlocked(me.id, other.id)) throw refusal(BLOCKED, 'blocked');
    const type = String(body['type'] ?? 'chat-message');
    const send = Object.hasOwn(KINDS, type) && KINDS[type as ChatMessageType];
    if (!send) throw refusal(NOT_BY_CHAT);
    return send(backend, sending);
  };
}

function writeText(backend: Backend, sending: Sending): StoredMessage {
  const { content } = sending.body;
  if (typeof content !== 'string' || !content) throw refusal(NOTHING);
  if (content.length > LONGEST_MESSAGE) throw refusal(TOO_LONG);
  return postMessage(backend, sending, { content });
}

function tellGift(backend: Backend, sending: Sending): StoredMessage {
  const { me, other, body } = sending;
  const gift = tellOfGift(backend, 'chat', me.id, other.id, body['value']);
  if (!gift) throw refusal(NOT_BY_CHAT);
  const value = toDollars(gift.cents);
  return postMessage(backend, sending, { type: 'send-cash', content: `$${value}`, value });
}

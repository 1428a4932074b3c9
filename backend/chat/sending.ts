// What devices write into conversations: each kind of message is checked by whoever knows it.
import type { PostMessageReply } from '../../contract/messenger.ts';
import type { ChatMessageType } from '../../contract/records.ts';
import { LONGEST_MESSAGE } from '../../contract/words.ts';
import { otherPerson } from '../server/answers.ts';
import { type Backend, Refused, say, type Text } from '../server/backend.ts';
import type { Person } from '../town/town.ts';
import { localTokenOf, messages, relay, type Sending, stamp, type StoredMessage } from './chat.ts';
import { acceptOffer, makeOffer } from './offers.ts';
import { sendPicture } from './pictures.ts';

/** Money isn't among them: its message is written once it has moved. */
const KINDS: Partial<Record<ChatMessageType, (backend: Backend, sending: Sending) => StoredMessage>> = {
  'chat-message': writeText, 'chat-file': sendPicture, 'make-deal': makeOffer, 'make-deal-accept': acceptOffer,
};

/** How long the sending device may take to announce what it has stored. */
const ANNOUNCE_MS = 3_000;

const BLOCKED: Text = { en: 'Chat disabled', pl: 'Czat zablokowany', ar: 'الدردشة معطلة' };
const NOTHING: Text = { en: 'There is nothing to send', pl: 'Nie ma czego wysłać', ar: 'لا يوجد ما يُرسل' };
const TOO_LONG: Text = { en: 'This message is too long', pl: 'Ta wiadomość jest za długa', ar: 'هذه الرسالة طويلة جدًا' };
const NOT_BY_CHAT: Text = { en: 'This cannot be sent as a message', pl: 'Tego nie można wysłać jako wiadomość', ar: 'لا يمكن إرسال هذا كرسالة' };

/** The address to which texts are sent names no language. */
const no = ({ profile }: Person, text: Text, error?: string): Refused =>
  new Refused({ message: say(profile.application_language, text), ...(error && { error }) });

export function sending(backend: Backend): void {
  backend.route('POST /chat/message/:id', ({ me, params, body, device }): PostMessageReply => {
    const localToken = localTokenOf(body);
    const repeated = messages(backend.town).repeated(me.id, localToken);
    if (repeated) return { chat: stamp(repeated, me) };
    const other = otherPerson(backend, me, params['id']);
    if (backend.people.areBlocked(me.id, other.id)) throw no(me, BLOCKED, 'blocked');
    const type = String(body['type'] ?? 'chat-message');
    const send = Object.hasOwn(KINDS, type) && KINDS[type as ChatMessageType];
    if (!send) throw no(me, NOT_BY_CHAT);
    return { chat: stamp(send(backend, { me, other, body, device, localToken }), me) };
  });
}

function writeText(backend: Backend, { me, other, body, device, localToken }: Sending): StoredMessage {
  const content = typeof body['content'] === 'string' ? body['content'] : '';
  if (!content) throw no(me, NOTHING);
  if (content.length > LONGEST_MESSAGE) throw no(me, TOO_LONG);
  const { town } = backend;
  const stored = messages(town).add({ from: me.id, to: other.id, content, localToken });
  // The device announces it on the messenger socket, unless it is gone by then.
  setTimeout(() => town === backend.town && relay(backend, stored, device), ANNOUNCE_MS).unref();
  return stored;
}

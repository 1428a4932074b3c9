// What devices write into conversations: each kind of message is checked by whoever knows it.
import type { PostMessageReply } from '../../contract/messenger.ts';
import type { ChatMessageType } from '../../contract/records.ts';
import { LONGEST_MESSAGE } from '../../contract/words.ts';
import { otherPerson } from '../server/answers.ts';
import { type Backend, Refused } from '../server/backend.ts';
import { say, type Text } from '../texts/texts.ts';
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

const BLOCKED: Text = 'Chat disabled';
const NOTHING: Text = 'There is nothing to send';
const TOO_LONG: Text = 'This message is too long';
const NOT_BY_CHAT: Text = 'This cannot be sent as a message';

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

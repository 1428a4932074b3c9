// Pictures in conversations: they open for the two of the conversation alone, until one of them removes them for both.
import { randomUUID } from 'node:crypto';
import { pairRoom } from '../../contract/words.ts';
import { readPicture } from '../files/files.ts';
import { refusal } from '../server/answers.ts';
import { address } from '../server/asking.ts';
import { type Backend, ofTown, PrivateFile } from '../server/backend.ts';
import type { Text } from '../texts/texts.ts';
import { contentOf, postMessage, type Sending, type StoredMessage } from './chat.ts';

interface Picture {
  file: PrivateFile;
  /** Who has sent the file. */
  owner: number;
  /** The one message that shows it; absent until it is sent. */
  message?: StoredMessage;
}

/** By the last part of their address. */
const pictures = ofTown(() => new Map<string, Picture>());
const MOST_UNSENT = 20;
const PRIVATE = '/chat/file/download/';
/** Such an address opens by itself: whoever was told its name may see the picture. */
const OPEN = '/chat/file/open/';
const pathOf = ({ additions }: Backend, name: string): string => (additions.knows('private pictures') ? PRIVATE : OPEN) + name;
const nameIn = (content: unknown): string => String(content).split('/').at(-1)!;

const NO_PICTURE: Text = 'This picture cannot be opened';

export function sendPicture(backend: Backend, sending: Sending): StoredMessage {
  const { me, body } = sending;
  const name = nameIn(body['content']);
  const picture = pictures(backend.town).get(name);
  if (picture?.owner !== me.id || picture.message) throw refusal(NO_PICTURE);
  const { mimeType } = picture.file;
  return picture.message = postMessage(backend, sending, { type: 'chat-file', content: pathOf(backend, name), mimeType });
}

export function chatPictures(backend: Backend): void {
  const known = () => pictures(backend.town);
  const isOf = (userId: number, { message }: Picture): boolean => !!message && [message.from, message.to].includes(userId);

  backend.pictureRoute('POST /chat/file/', ({ me, body }) => {
    const picture = readPicture(body['file']);
    if (!picture) throw refusal(NO_PICTURE);
    const { data, extension, mimeType } = picture;
    const name = `${randomUUID()}.${extension}`;
    // The oldest that was never sent makes room.
    const unsent = [...known()].filter(([, { owner, message }]) => owner === me.id && !message);
    if (unsent.length >= MOST_UNSENT) known().delete(unsent[0]![0]);
    known().set(name, { file: new PrivateFile(data, mimeType), owner: me.id });
    return { file: address(pathOf(backend, name)), mime_type: mimeType };
  });

  backend.route('GET /chat/file/download/:name', ({ me, params }) => {
    const picture = known().get(params['name']!);
    if (!picture || !isOf(me.id, picture)) throw refusal(NO_PICTURE);
    return backend.additions.knows('private pictures') ? picture.file : null;
  });
  backend.publicRoute('GET /chat/file/open/:name', ({ params }) => {
    const picture = known().get(params['name']!);
    if (!picture || backend.additions.knows('private pictures')) throw refusal(NO_PICTURE);
    return picture.file;
  });

  // One that is gone already was what somebody wanted.
  backend.route('POST /chat/file/remove/', ({ me, body }) => {
    const name = nameIn(body['content']);
    const picture = known().get(name);
    if (!picture?.message || !isOf(me.id, picture)) return;
    known().delete(name);
    const { message } = picture;
    const pair = backend.additions.knows('chat-file-remove for all') ? undefined : pairRoom(message.from, message.to);
    for (const id of [message.from, message.to]) {
      message.clearedBy.add(id);
      const person = backend.town.people.get(id);
      if (person) backend.hub.bring(person, 'chat-file-remove', () => ({ content: contentOf(message) }), pair);
    }
  });
}

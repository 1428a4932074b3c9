import { openTown, type TestTown } from '../testing.ts';

let town: TestTown;
beforeAll(async () => town = await openTown());
afterAll(() => town.close());

/** One white point. */
const PICTURE = 'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABAQAAAAA3bvkkAAAACklEQVR4nGNoAAAAggCBd81ytgAAAABJRU5ErkJggg==';

test('A picture opens for the two of its conversation, until one of them removes it for both', async () => {
  const load = async (address: string, nick: string): Promise<string | null> =>
    (await fetch(address, { headers: { authorization: `Bearer ${town.control.signIn(nick).token}` } })).headers.get('content-type');
  const [ola, bartek, eva] = [await town.as('ola'), await town.as('bartek'), await town.as('eva')];
  const { file, mime_type } = await ola('POST', '/chat/file/', { file: PICTURE });
  const message = { type: 'chat-file', content: file };
  expect([mime_type, (await eva('POST', '/chat/message/2', message)).status]).toEqual(['image/png', 'error']);
  const { chat } = await ola('POST', '/chat/message/2', message);
  expect([await load(chat.content, 'bartek'), await load(chat.content, 'ola'), await load(chat.content, 'eva')])
    .toEqual(['image/png', 'image/png', expect.stringContaining('json')]);
  // It shows in one conversation alone, and in it only what was sent here.
  for (const content of [file, 'https://example.org/spy.gif']) expect((await ola('POST', '/chat/message/3', { ...message, content })).status).toBe('error');

  const conversation = async () => (await ola('POST', '/sync/chat/2/0')).chats.length;
  await eva('POST', '/chat/file/remove/', { content: file });
  expect(await conversation()).toBe(1);
  await bartek('POST', '/chat/file/remove/', { content: file });
  expect([await conversation(), await load(file, 'ola')]).toEqual([0, expect.stringContaining('json')]);
});

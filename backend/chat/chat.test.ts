import WebSocket from 'ws';
import type { BackendFrame } from '../../contract/messenger.ts';
import type { ChatMessage, ChatStamp } from '../../contract/records.ts';
import { openTown, type TestTown } from '../testing.ts';

let town: TestTown;
beforeAll(async () => town = await openTown());
afterAll(() => town.close());
beforeEach(() => town.control.reset());

const idOf = (nick: string): number => town.backend.town.byNick(nick)!.id;

/** A device on the messenger channel, with the messages that it was brought. */
async function device(nick: string, deviceId = `${nick}'s phone`) {
  const { token } = town.control.signIn(nick);
  const socket = new WebSocket(`ws://127.0.0.1:${town.ports.messenger}`);
  const frames: BackendFrame[] = [];
  const heard = (type: BackendFrame['type']) => expect.poll(() => frames.some(frame => frame.type === type)).toBe(true);
  socket.on('message', data => frames.push(JSON.parse(String(data))));
  await heard('connected');
  socket.send(JSON.stringify({ type: 'login', deviceId, name: idOf(nick), token }));
  await heard('login');
  return {
    messages: () => frames.flatMap(frame => frame.type === 'send-message' ? [frame.data] : []),
    read: () => frames.filter(frame => frame.type === 'messages-read'),
    announce: (data: Partial<ChatMessage>) => socket.send(JSON.stringify({ type: 'send-message', data })),
    post: (other: string, body: object) => town.asToken(token)('POST', `/chat/message/${idOf(other)}`, body),
  };
}

test('a message is stored once however often it comes, and reaches the other devices of both once, with its real sender', async () => {
  const [ola, tablet, bartek, zoe] = await Promise.all([device('ola', 'other phone'), device('ola', 'tablet'), device('bartek'), device('zoe')]);
  const body = { content: 'Hi', sender: idOf('zoe'), local_token: '1-a' };
  const { chat } = await ola.post('bartek', body) as { chat: ChatStamp };
  expect((await ola.post('bartek', body)).chat.id).toBe(chat.id);
  ola.announce({ id: chat.id, message: 'Something else', sender: idOf('zoe') });
  ola.announce({ id: chat.id });
  await expect.poll(() => [bartek, tablet].map(({ messages }) => messages().length)).toEqual([1, 1]);
  expect(bartek.messages()[0]).toMatchObject({ id: chat.id, message: 'Hi', sender: idOf('ola'), receiver: idOf('bartek') });
  expect(tablet.messages()[0]!.myself).toBe(true);
  expect([...ola.messages(), ...zoe.messages()]).toEqual([]);
  expect((await (await town.as('bartek'))('POST', `/sync/chat/${idOf('ola')}/0`)).chats).toHaveLength(1);
});

test('nobody announces what others wrote, or what was never stored', async () => {
  const [ola, ida, bartek] = await Promise.all([device('ola'), device('ida'), device('bartek')]);
  const { chat } = await ola.post('bartek', { content: 'Hi' }) as { chat: ChatStamp };
  ida.announce({ id: chat.id, message: 'Hi', receiver: idOf('bartek') });
  ida.announce({ id: 999, message: 'Forged', receiver: idOf('bartek') });
  const { chat: { id } } = await ola.post('bartek', { content: 'Still there?' }) as { chat: ChatStamp };
  ola.announce({ id });
  await expect.poll(() => bartek.messages().map(message => message.id)).toEqual([id]);
});

test('money is told of once, by whoever has given it', async () => {
  const [ola, bartek] = await Promise.all([device('ola'), device('bartek')]);
  const note = { type: 'send-cash', content: 'Sent $5', value: 5 };
  await (await town.as('ola'))('POST', `/wallet/send-cash/${idOf('bartek')}`, { value: 5 });
  expect((await bartek.post('ola', note)).status).toBe('error');
  const { chat } = await ola.post('bartek', { ...note, local_token: 'a' });
  expect([(await ola.post('bartek', { ...note, local_token: 'a' })).chat.id, (await ola.post('bartek', note)).status]).toEqual([chat.id, 'error']);
  ola.announce({ id: chat.id });
  await expect.poll(() => bartek.messages()).toEqual([expect.objectContaining({ type: 'send-cash', value: 5 })]);
});

test('the sender and the reader\'s other devices hear that messages were read', async () => {
  const [ola, tablet] = await Promise.all([device('ola'), device('bartek', 'tablet')]);
  const { chat } = await ola.post('bartek', { content: 'Hi' }) as { chat: ChatStamp };
  const bartek = await town.as('bartek');
  expect(await bartek('GET', '/user/notification/counter/chat')).toMatchObject({ counter: 1 });
  await bartek('GET', `/chat/readed/${idOf('ola')}`);
  expect(await bartek('GET', '/user/notification/counter/chat')).toMatchObject({ counter: 0 });
  const read = [{ type: 'messages-read', data: { reader: idOf('bartek'), time_token: chat.time_token } }];
  await expect.poll(() => [ola.read(), tablet.read()]).toEqual([read, read]);
});

test('a message that is read alone leaves earlier ones unread, in the list, too', async () => {
  const ola = await device('ola');
  await ola.post('bartek', { content: 'Call me at five' });
  const { chat } = await ola.post('bartek', { content: 'Closer, please' }) as { chat: ChatStamp };
  const bartek = await town.as('bartek');
  const unread = async () => [
    (await bartek('GET', '/user/notification/counter/chat')).counter, (await bartek('GET', '/sync/chat-app/?page=0'))[0].is_read, ola.read().length,
  ];
  await bartek('GET', `/chat/readed/${idOf('ola')}?message=${chat.id}`);
  expect(await unread()).toEqual([1, '0', 0]);
  await bartek('GET', `/chat/readed/${idOf('ola')}`);
  await expect.poll(unread).toEqual([0, '1', 1]);
});

test.each([
  ['somebody who blocked the sender', 'ida', { content: 'Hi' }],
  ['money', 'ola', { content: 'Sent $5', type: 'send-cash', value: 5 }],
  ['nothing', 'ola', { content: '' }],
  ['a book', 'ola', { content: 'x'.repeat(10_001) }],
])('a message is refused: %s', async (_, from, body) => {
  expect((await (await device(from)).post('bartek', body)).status).toBe('error');
});

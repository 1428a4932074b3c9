import 'fake-indexeddb/auto';
import type { MessageBody } from '@contract/messenger';
import type { FromWorker } from './messages';
import { Messenger } from './messenger';

/** What the backend answers to the next posts; "lost" ones it has stored all the same, and "silent" is an empty yes. */
let answers: ('ok' | 'lost' | 'no' | 'busy' | 'broken' | 'silent')[];
let posted: MessageBody[];
let told: FromWorker[];

const account = (userId: number) => ({ userId, token: 't', deviceId: 'd', socket: 'ws://localhost:1', messages: 'http://localhost:1/' });
const message = (local_token: string, sender = 1) => {
  const common = { type: 'chat-message', sender, receiver: 2, time_token: 1, local_token } as const;
  return {
    forSocket: { ...common, senderId: sender, message: local_token },
    forApi: { ...common, content: local_token, drovantion_type: null, is_read: false, value: 0, mime_type: null },
  };
};
const tokens = () => posted.map(({ local_token }) => local_token);
const stored = () => told.flatMap(report => report.type === 'send-message' ? [report.data.message] : []);
const open = () => new Messenger(report => told.push(report));

beforeEach(() => {
  answers = [];
  posted = [];
  told = [];
  vi.stubGlobal('WebSocket', class {
    static OPEN = 1;
    readyState = 0;
    close() {}
  });
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
    posted.push(JSON.parse(String(body)));
    const answer = answers.shift() ?? 'ok';
    if (answer === 'lost') throw new TypeError('Failed to fetch');
    if (answer === 'silent') return new Response('');
    return new Response(JSON.stringify(answer === 'ok' ? { status: 'ok', chat: { id: `${posted.length}`, sender: { id: 1 } } } : { status: 'error' }),
      { status: { busy: 503, broken: 500 }[answer as string] ?? 200 });
  });
});
afterEach(() => vi.unstubAllGlobals());

test('a message whose answer is lost is sent again under its name, before those that were written later', async () => {
  const messenger = open();
  answers = ['lost', 'busy'];
  await messenger.take({ type: 'login', data: account(1) });
  for (const name of ['a', 'b']) await messenger.take({ type: 'send-message', data: message(name) });
  await vi.waitFor(() => expect(stored()).toEqual(['a', 'b']), 5_000);
  expect(tokens()).toEqual(['a', 'a', 'a', 'b']);
  expect(told).toContainEqual({ type: 'send-message', data: expect.objectContaining({ id: 4, sender: 1 }) });
  await messenger.take({ type: 'logout' });
});

test('a refused message waits for the user and holds up no other', async () => {
  const messenger = open();
  answers = ['no', 'silent'];
  await messenger.take({ type: 'login', data: account(1) });
  for (const name of ['a', 'b']) await messenger.take({ type: 'send-message', data: message(name) });
  await vi.waitFor(() => expect(stored()).toEqual(['b']));
  expect(told).toContainEqual({ type: 'message-refused', data: { localToken: 'a', reply: { status: 'error' } } });
  await messenger.take({ type: 'retry-message', data: 'a' });
  await vi.waitFor(() => expect(stored()).toEqual(['b', 'a']));
  await messenger.take({ type: 'logout' });
});

test('a message that the backend fails over each time holds up the others for a while only, and an overloaded one decides about none', async () => {
  const messenger = open();
  answers = [...Array(6).fill('busy'), ...Array(5).fill('broken')];
  await messenger.take({ type: 'login', data: account(1) });
  for (const name of ['a', 'b']) await messenger.take({ type: 'send-message', data: message(name) });
  while (answers.length) {
    await messenger.take({ type: 'background-mode-deactivate' });
    await new Promise(resolve => setTimeout(resolve));
  }
  await vi.waitFor(() => expect(stored()).toEqual(['b']));
  expect(tokens()).toEqual([...Array(11).fill('a'), 'b']);
  expect(told).toContainEqual({ type: 'message-refused', data: { localToken: 'a', reply: { status: 'error' } } });

  // All conversations are deleted, and this with them.
  await messenger.take({ type: 'forget-refused' });
  await messenger.take({ type: 'end' });
  told = [];
  const reloaded = open();
  await reloaded.take({ type: 'login', data: account(1) });
  expect(told).toEqual([{ type: 'queue', data: [] }]);
  await reloaded.take({ type: 'logout' });
});

test('the word about money is tried until the backend has it, also after a reload, and lets the others pass', async () => {
  const messenger = open();
  answers = [...Array(5).fill('broken'), ...Array(100).fill('busy')];
  await messenger.take({ type: 'login', data: account(1) });
  await messenger.take({ type: 'network-disconnected' });
  const word = message('money');
  await messenger.take({ type: 'send-message', data: { ...word, forApi: { ...word.forApi, type: 'send-cash', value: 5 } } });
  await messenger.take({ type: 'send-message', data: message('a') });
  await messenger.take({ type: 'network-connected' });
  while (posted.length < 6) {
    await messenger.take({ type: 'background-mode-deactivate' });
    await new Promise(resolve => setTimeout(resolve));
  }
  await messenger.take({ type: 'end' });

  answers = [];
  const reloaded = open();
  await reloaded.take({ type: 'login', data: account(1) });
  await vi.waitFor(() => expect(stored()).toEqual(['a', 'money']));
  await reloaded.take({ type: 'logout' });
});

test('what waits without a network is there after a reload, for its writer only', async () => {
  const messenger = open();
  await messenger.take({ type: 'login', data: account(1) });
  await messenger.take({ type: 'network-disconnected' });
  await messenger.take({ type: 'send-message', data: message('a') });
  await messenger.take({ type: 'end' });
  expect(posted).toEqual([]);

  const reloaded = open();
  await reloaded.take({ type: 'login', data: account(1) });
  await vi.waitFor(() => expect(stored()).toEqual(['a']));

  answers = ['no'];
  await reloaded.take({ type: 'send-message', data: message('b') });
  await vi.waitFor(() => expect(told.at(-1)?.type).toBe('message-refused'));
  await reloaded.take({ type: 'end' });
  told = [];
  await open().take({ type: 'login', data: account(3) });
  await open().take({ type: 'login', data: account(1) });
  expect(told).toEqual([]);
});

test('of two tabs that wait with the same messages only one sends each, and a browser that saves nothing sends all the same', async () => {
  const [first, second] = [open(), open()];
  answers = ['busy', 'busy'];
  await first.take({ type: 'login', data: account(1) });
  await first.take({ type: 'send-message', data: message('a') });
  await second.take({ type: 'login', data: account(1) });
  await vi.waitFor(() => expect(answers).toEqual([]));
  await second.take({ type: 'background-mode-deactivate' });
  await vi.waitFor(() => expect(stored()).toEqual(['a']));
  await first.take({ type: 'background-mode-deactivate' });
  await vi.waitFor(() => expect(told).toContainEqual({ type: 'sent-elsewhere', data: 'a' }));
  expect(tokens()).toEqual(['a', 'a', 'a']);

  // Both show a message that was refused.
  answers = ['no'];
  await first.take({ type: 'send-message', data: message('c') });
  await vi.waitFor(() => expect(told.at(-1)?.type).toBe('message-refused'));
  const third = open();
  await third.take({ type: 'login', data: account(1) });
  for (const tab of [first, third]) {
    await tab.take({ type: 'retry-message', data: 'c' });
    await vi.waitFor(() => expect(stored()).toEqual(['a', 'c']));
  }
  await vi.waitFor(() => expect(told).toContainEqual({ type: 'sent-elsewhere', data: 'c' }));
  expect(tokens()).toEqual(['a', 'a', 'a', 'c', 'c']);
  await Promise.all([first, second, third].map(tab => tab.take({ type: 'logout' })));

  vi.stubGlobal('indexedDB', { open: () => { throw new DOMException('forbidden', 'SecurityError'); } });
  const unsaved = open();
  await unsaved.take({ type: 'login', data: account(1) });
  await unsaved.take({ type: 'send-message', data: message('b') });
  await vi.waitFor(() => expect(stored()).toEqual(['a', 'c', 'b']));
  await unsaved.take({ type: 'logout' });
});

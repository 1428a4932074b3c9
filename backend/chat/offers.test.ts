import { io, type Socket } from 'socket.io-client';
import { type Ask, openTown, type TestTown } from '../testing.ts';

const [OLA, BARTEK] = [1, 2];
const EVENT = 'request-connection-drovante-client-from-make-deal';

let town: TestTown;
let [ola, phone, tablet]: Ask[] = [];
/** What Ola's app was told to start. */
let started: object[];
let bartek: Socket;

beforeEach(async () => {
  town = await openTown();
  started = [];
  (await town.connect('ola')).on(EVENT, record => started.push(record));
  bartek = await town.connect('bartek');
  [ola, phone, tablet] = await Promise.all([town.as('ola', 'her phone'), town.as('bartek', 'phone'), town.as('bartek', 'tablet')]);
});
afterEach(async () => {
  vi.useRealTimers();
  await town.close();
});

const offer = async (value: unknown, drovantion_type = 'video', other = BARTEK): Promise<number> =>
  (await ola!('POST', `/chat/message/${other}`, { type: 'make-deal', value, drovantion_type })).chat?.id;
const accept = async (who: Ask, id: number, other = OLA): Promise<string> =>
  (await who('POST', `/chat/message/${other}`, { type: 'make-deal-accept', offer: id })).status;
const decline = async (who: Ask, id: number): Promise<string> => (await who('POST', `/chat/make-deal-cancel/${OLA}`, { offer: id })).status;
/** The device that has accepted has her app start the connection. */
const start = async (): Promise<string> => (await bartek.emitWithAck(EVENT, { person_caller: OLA, uuid: 'phone', drovantion_price: 1 })).status;

test('Of two offers Bartek accepts the newer, once and on one device, and Ola\'s app starts the connection at its price', async () => {
  const [older, newer] = [await offer(50), await offer(20, 'person')];
  expect([await accept(phone!, older), await start()]).toEqual(['error', 'error']);
  expect([await accept(phone!, newer), await start()]).toEqual(['ok', 'ok']);
  // He hasn't heard the answer, and his other device comes too late.
  expect([await accept(phone!, newer), await accept(tablet!, newer), await decline(tablet!, newer)]).toEqual(['ok', 'error', 'error']);
  await expect.poll(() => started).toEqual([expect.objectContaining({ drovantion_price: 20, drovantion_type: 'person', uuid: 'phone' })]);
  const { chats } = await ola!('POST', `/sync/chat/${BARTEK}/0`);
  expect(chats.map(({ type }: { type: string }) => type)).toEqual(['make-deal-accept', 'make-deal', 'make-deal']);
  expect(await ola!('GET', `/chat/price/${BARTEK}`)).toMatchObject({ id: newer, value: '20.00' });
});

test('Nobody accepts what was declined, has run out, or was not offered to them', async () => {
  const declined = await offer(20);
  const tell = async () => (await tablet!('POST', `/chat/message/${OLA}`, { type: 'make-deal-cancel' })).status;
  expect([await tell(), await decline(tablet!, declined), await accept(phone!, declined), await tell(), await tell()]).toEqual(['error', 'ok', 'error', 'ok', 'error']);
  const { chats: [, row] } = await ola!('POST', `/sync/chat/${BARTEK}/0`);
  expect(row).toMatchObject({ id: declined, make_deal_canceled_by: BARTEK });

  const open = await offer(20);
  expect([await accept(ola!, open, BARTEK), await accept(await town.as('eva'), open)]).toEqual(['error', 'error']);
  await ola!('POST', '/user/config/timezone', { timezone: 'UTC' });
  const { chats: [{ make_deal_end_date_time }] } = await ola!('POST', `/sync/chat/${BARTEK}/0`);
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(`${make_deal_end_date_time}Z`) + 1000 });
  expect(await accept(phone!, open)).toBe('error');
  expect(started).toEqual([]);
});

test('An offer that cannot become a connection now stays open until it can', async () => {
  const id = await offer(20);
  const obstacles: [name: string, come: () => unknown, go: () => unknown][] = [
    ['she has spent her money', () => town.control.balance('ola', 0.5), () => town.control.balance('ola', 20)],
    ['he is invisible', () => phone!('PUT', '/user/status/', { user_status: 'ghost' }), () => phone!('PUT', '/user/status/', { user_status: 'free' })],
    ['he is in a call', () => town.control.pendingConnection('eva', 'bartek'), () => phone!('PUT', '/user/status/', { user_status: 'offline' })],
  ];
  for (const [name, come, go] of obstacles) {
    await come();
    expect([name, await accept(phone!, id)]).toEqual([name, 'error']);
    await go();
  }
  expect(await accept(phone!, id)).toBe('ok');
});

test('Offers need a price, a kind, a Drovante and a dollar', async () => {
  expect([await offer(0), await offer(-5), await offer(20.005), await offer(100_000), await offer(20, 'letter'), await offer(20, 'video', town.backend.town.byNick('zoe')!.id)])
    .toEqual(Array(6).fill(undefined));
  town.control.balance('ola', 0.5, 0.4);
  expect(await offer(20)).toBeUndefined();
  town.control.balance('ola', 0.6, 0.4);
  expect(await offer('20')).toBeTruthy();
});

test('A device that had lost its connection when the offer was accepted hears of it when it is back', async () => {
  const { token } = town.control.signIn('ola');
  const connect = async (uuid = 'her phone') => {
    const socket = io(`http://127.0.0.1:${town.ports.socket}`, { auth: { token, uuid }, forceNew: true });
    const heard: object[] = [];
    socket.on(EVENT, record => heard.push(record));
    await socket.emitWithAck('subscribe', { room: 'global_1', user: OLA });
    return { socket, heard };
  };
  const lost = await connect();
  // Only the device from which she made the offer is told.
  const tablet = await connect('her tablet');
  await accept(phone!, await offer(20));
  await start();
  const back = await connect();
  await expect.poll(() => back.heard).toEqual([expect.objectContaining({ drovantion_price: 20 })]);
  // Once she has changed her mind, nothing begins by itself.
  await ola!('POST', `/user/status/pre-call/cancel/${BARTEK}`);
  const again = await connect();
  await ola!('GET', '/wallet/');
  expect([again.heard, tablet.heard, started]).toEqual([[], [], []]);
  for (const { socket } of [lost, tablet, back, again]) socket.disconnect();
});

/*
 * Drives the follow, block and report routes from the outside, as requests of named users and as
 * the socket events they receive. Each test opens its own town with the seeded people, so a block
 * or follow made in one test is not there in the next. The expected values rest on that seed:
 * Bartek starts with 12 followers and has already blocked Ida. Where a test awaits an event, it
 * attaches the listener before the request that causes it, since the event could otherwise pass
 * unheard.
 */
import { type Ask, openTown, type TestTown } from '../testing.ts';

let town: TestTown;
beforeEach(async () => {
  town = await openTown();
});
afterEach(async () => {
  // Only the report test replaces the clock. Putting it back here also covers the case that an
  // expectation in that test fails halfway.
  vi.useRealTimers();
  await town.close();
});

interface Card { id: number; nick: string }

/** Reads a feed as the app does: a first chunk, then on until nothing comes. */
async function readFeed(ask: Ask, afterFirst = async (): Promise<unknown> => undefined): Promise<{ nicks: string[]; counter: number }> {
  // No offset is sent, so the place in the feed is kept on the other side. Only the first request
  // carries restart=1 and begins anew.
  const next = (restart = '') => ask('GET', `/users-listing/?find=true&type=standard&reload=false${restart}`);
  const first: { users: Card[]; counter: number } = await next('&restart=1');
  const cards = [...first.users];
  await afterFirst();
  // It stops at the first empty chunk and not at the counter, so a card sent twice ends up in the
  // list and the tests can see it.
  for (let chunk = first.users; chunk.length;) {
    chunk = (await next()).users;
    cards.push(...chunk);
  }
  return { nicks: cards.map(({ nick }) => nick), counter: first.counter };
}

test('The feed shows everybody once, whatever changes on the way, and nobody across a block', async () => {
  const [ola, marek] = [await town.as('ola'), await town.as('marek')];
  const { nicks, counter } = await readFeed(ola);
  // The seed holds 41 people, four of them clients, which leaves 37 cards.
  expect([counter, nicks.length]).toEqual([37, 37]);
  expect(new Set(nicks).size).toBe(counter);
  expect(nicks.filter(nick => ['ola', 'max'].includes(nick))).toEqual([]);

  // Marek stood near the top and goes home after the first chunk, which changes the order.
  const changed = await readFeed(ola, () => marek('PUT', '/user/status/', { user_status: 'offline' }));
  expect(changed.nicks.toSorted()).toEqual(nicks.toSorted());

  // A second device reads from its own beginning.
  const tablet = await town.as('ola', 'tablet');
  expect((await readFeed(tablet)).nicks).toHaveLength(counter);

  const eva = town.backend.town.byNick('eva')!;
  await ola('POST', `/user/blocked/${eva.id}`, {});
  expect((await readFeed(ola)).nicks).not.toContain('eva');
  // Ola alone made the block, yet it hides each of them from the other.
  expect((await readFeed(await town.as('eva'))).nicks).not.toContain('ola');
  await ola('DELETE', `/user/blocked/${eva.id}`);
  expect((await readFeed(ola)).nicks).toContain('eva');
});

test('Ida, whom Bartek has blocked, can neither find nor follow him, and only he can take it back', async () => {
  const ida = await town.as('ida');
  const [bartekId, idaId] = ['bartek', 'ida'].map(nick => town.backend.town.byNick(nick)!.id);
  expect((await readFeed(ida)).nicks).not.toContain('bartek');
  expect((await ida('POST', `/user/favourite/${bartekId}`, {})).status).toBe('error');
  // Her DELETE looks only among the blocks she made herself and finds none, so his entry is still
  // there in the next line.
  await ida('DELETE', `/user/blocked/${bartekId}`);
  expect(await ida('GET', '/user/blocked/check')).toEqual([{ user_id: bartekId, blocked_id: idaId }]);
});

test('Bartek hears at once that Ola follows him, and both hear of a block', async () => {
  const [ola, olaHears, bartekHears] = [await town.as('ola'), await town.connect('ola'), await town.connect('bartek')];
  const next = (socket: typeof olaHears, event: string): Promise<void> => new Promise(resolve => socket.once(event, resolve));
  const { id } = town.backend.town.byNick('bartek')!;
  const bartek = await town.as('bartek', 'tablet');
  const { counter } = await bartek('GET', '/user/notification/counter');

  const news = next(bartekHears, 'new_notification');
  await ola('POST', `/user/favourite/${id}`, {});
  await ola('POST', `/user/favourite/${id}`, {}); // a second tap is no second follower
  await news;
  expect((await bartek('GET', '/user/notification/counter')).counter).toBe(counter + 1);
  // The seed gives Bartek 12 followers and Ola makes 13.
  expect((await ola('GET', `/user/profile/${id}`)).user).toMatchObject({ followers: 13, is_in_my_favourite: true });

  const blocked = Promise.all([next(olaHears, 'user_blocked'), next(bartekHears, 'user_blocked')]);
  await ola('POST', `/user/blocked/${id}`, {});
  await blocked;
  // The block does not delete the follow. The list leaves out whoever has a block between them and
  // the reader.
  expect((await ola('GET', '/user/favourite/paginated?page=1')).favourite).toEqual([]);
});

test('Nobody floods Bartek with news, and whoever he has blocked causes none', async () => {
  const [bartek, zoe, ida] = [await town.as('bartek'), await town.as('zoe'), await town.as('ida')];
  const [bartekId, zoeId, idaId] = ['bartek', 'zoe', 'ida'].map(nick => town.backend.town.byNick(nick)!.id);
  const unread = async () => (await bartek('GET', '/user/notification/counter')).counter;
  const before = await unread();
  // Even rounds follow and odd rounds unfollow, so all ten change something. The limit of four a
  // day for one pair lets rounds 0 to 3 through, hence before + 4.
  for (let time = 0; time < 10; time++) {
    await zoe(time % 2 ? 'DELETE' : 'POST', `/user/favourite/${bartekId}`);
    // She never called.
    await zoe('POST', '/user/notification/?connection-type=video', { sender: bartekId, user: zoeId });
    await zoe('POST', '/user/notification/connection-history/clear');
  }
  expect(await unread()).toBe(before + 4);
  // Ida and Bartek are another pair with a count of their own. Her follow adds one, and her
  // unfollow comes after the new block and stays silent, hence before + 5.
  await bartek('DELETE', `/user/blocked/${idaId}`);
  await ida('POST', `/user/favourite/${bartekId}`);
  await bartek('POST', `/user/blocked/${idaId}`);
  await ida('DELETE', `/user/favourite/${bartekId}`);
  expect(await unread()).toBe(before + 5);
});

test('After a block each hears one last "offline" of the other, and nothing more until it is taken back', async () => {
  const [ola, bartek, olaHears] = [await town.as('ola'), await town.as('bartek'), await town.connect('ola')];
  const { id } = town.backend.town.byNick('bartek')!;
  const heard: string[] = [];
  olaHears.on('user-status-change', ({ user1, status }) => Number(user1) === id && heard.push(status));
  const askHim = (status: string) => bartek('PUT', '/user/status/', { user_status: status });

  await ola('POST', `/user/blocked/${id}`, {});
  await askHim('offline');
  await askHim('free');
  expect(await ola('GET', `/user/status/${id}`)).toMatchObject({ blocked: true, status_title: 'offline', active_now: false });
  expect((await ola('GET', '/user/blocked/')).blocked).toEqual([{ id, nick: 'bartek', path_thumbnail: expect.any(String) }]);
  await ola('DELETE', `/user/blocked/${id}`);
  // The answer comes over the same socket as the events, so whatever was sent earlier has arrived
  // by then and no waiting time has to be guessed.
  await olaHears.emitWithAck('connection-test', { test: 1 });
  expect(heard).toEqual(['offline', 'free']);
});

test('A second report has to wait a minute, a spam report after a block does not', async () => {
  // Only Date stands still. Timers keep running, because requests and sockets need them.
  vi.useFakeTimers({ toFake: ['Date'] });
  const ola = await town.as('ola');
  const { subjects } = await ola('GET', '/report-subject/');
  const report = (path = `/report/${subjects[1].id}`) => ola('POST', path, { app_version: '1.0.0', content: 'He shouts', reported_user_id: 2 });
  expect((await report()).status).toBe('ok');
  expect((await report()).errors.interval).toContain('wait');
  expect((await report('/report/11?spam=true')).status).toBe('ok');
  // The wait counts from the first report, which was the last one accepted that was not spam.
  vi.setSystemTime(Date.now() + 61_000);
  expect((await report()).status).toBe('ok');
  expect((await report('/report/999')).status).toBe('error');
});

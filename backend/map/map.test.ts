/*
 * Plays users against a running backend to check where a map shows them and where it opens.
 * Requests set a window and read the map, while sockets send fresh positions and hear the changes.
 * A town is opened before each test and closed after it, with real timers put back.
 */
import { openTown, type TestTown } from '../testing.ts';

let town: TestTown;
beforeEach(async () => {
  town = await openTown();
});
afterEach(async () => {
  await town.close();
  vi.useRealTimers();
});

/**
 * The sv-SE locale writes "2030-01-31 12:00:00", in Warsaw time as the PUT reads it. Milliseconds
 * are cut off, so an end set 2,000 ms ahead comes up to a second sooner.
 */
const warsawTime = (time: number) => new Date(time).toLocaleString('sv-SE', { timeZone: 'Europe/Warsaw' });

test('Ola sees Eva at her live position until her window ends, hears that it has, and never learns where she went afterwards', async () => {
  const [ola, eva, hers, evas] = [await town.as('ola'), await town.as('eva'), await town.connect('ola'), await town.connect('eva')];
  const find = async (ids: number[] = []) => {
    const { users } = await ola('POST', '/user/find/location/map', { lat0: 55, lng0: 24, lat1: 47, lng1: 14, ids });
    return Object.fromEntries(users.map(({ latitude, user }: { latitude: number; user: Record<string, unknown> }) => [user['nick'], [latitude, user['active_gps'], user['owner']]]));
  };
  const home = (await find())['eva'];
  expect([home[1], (await find())['ola'][2], Object.keys(await find([3]))]).toEqual([false, true, expect.not.arrayContaining(['eva'])]);

  const heard: object[] = [];
  hers.on('user-location-changed', record => heard.push(record));
  const move = (latitude: number) => evas.emitWithAck('user-location-changed', { latitude, longitude: 20 });
  await move(50);
  // The clock must be faked before the PUT, or its timer would be a real one that advancing cannot
  // fire.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout'] });
  const end = warsawTime(Date.now() + 2_000);
  expect((await eva('PUT', '/user/location/', { latitude: 51, longitude: 20, valid_until: end, valid_until_with_user_timezone: end })).status).toBe('ok');
  await move(51.5);
  expect((await find())['eva']).toEqual([51.5, true, undefined]);
  vi.advanceTimersByTime(2_000);
  await move(52);
  // Moves to 50 and 52 fall outside the window and leave no record; the end itself reports her
  // home with false.
  expect(heard.map(record => Object.values(record).slice(1))).toEqual([[51, 20, true], [51.5, 20, true], [home[0], expect.any(Number), false]]);
  expect((await find())['eva']).toEqual(home);
});

test('a map opens where people of the language are, or most others when nobody there can be called', async () => {
  const zoe = await town.as('zoe');
  for (const language of ['pl-PL', 'de-DE', 'en-US']) {
    expect(await zoe('GET', `/place/${language}`)).toMatchObject({ latitude: 52.2497, longitude: 21.0122 });
  }
  expect(await zoe('GET', '/place/ja-JP')).toMatchObject({ latitude: 34.6937 });
});

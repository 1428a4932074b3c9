/*
 * Asks an account's routes as Ola, Bartek and Eva and reads the replies: a place that ends at a
 * set time, the letter that verifies somebody, and the coordinates behind a city name. Each test
 * gets a fresh town in `town`, opened before it and closed after it, so money spent or codes
 * guessed in one don't reach the next. Where time matters, a test replaces `Date` alone and moves
 * it by hand.
 */
import { HOUR_MS } from '../server/time.ts';
import { openTown, type TestTown } from '../testing.ts';

let town: TestTown;
beforeEach(async () => {
  town = await openTown();
});
afterEach(async () => {
  // Runs after a failed test too, so a clock that was set by hand doesn't leak into the next one.
  vi.useRealTimers();
  await town.close();
});

test('Bartek is where he says until the time he chose on a Warsaw clock, then at home again', async () => {
  // Faking `Date` alone leaves real timers running, which the awaited requests may need. 08:00 UTC
  // is 10:00 in Warsaw in July.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-07-01T08:00:00Z') });
  const [ola, bartek] = [await town.as('ola'), await town.as('bartek')];
  const latitude = async (): Promise<number> => (await ola('GET', '/user/profile/2')).user.latitude;
  // Both ends are the same moment: 12:00 in Warsaw (UTC+2) and 11:00 in London (UTC+1) are 10:00
  // UTC. The checks below stand one minute on either side of it.
  const place = { latitude: 54.1, longitude: 18.2, timezone: 'Europe/London', valid_until: '2027-07-01 12:00:00', valid_until_with_user_timezone: '2027-07-01 11:00:00' };
  const home = await latitude();
  expect((await bartek('PUT', '/user/location/', place)).status).toBe('ok');
  vi.setSystemTime(new Date('2027-07-01T09:59:00Z'));
  expect(await latitude()).toBe(54.1);
  vi.setSystemTime(new Date('2027-07-01T10:01:00Z'));
  expect(await latitude()).toBe(home);
  expect((await bartek('GET', '/user/location/')).latitude).toBeNull();
  expect((await bartek('PUT', '/user/location/', place)).status).toBe('validation'); // it would be over
  // 15:00 in Warsaw is 13:00 UTC, still ahead of the clock, so the time can't be what refuses her.
  expect((await ola('PUT', '/user/location/', { ...place, valid_until: '2027-07-01 15:00:00' })).status).toBe('validation'); // she is no Drovante
});

test('Ola pays for her letter once, and only its code verifies her', async () => {
  const ola = await town.as('ola');
  const form = { name: 'Ola', last_name: 'Nowak', country: 'Poland', state: 'Mazowieckie', city: 'Warsaw', street: '', home_number: '1', zip: '00-001' };
  const money = async (): Promise<number> => (await ola('GET', '/my-account/')).wallet.value;
  expect((await ola('POST', '/user/verify/', { ...form, stickers: '2', value: 0 })).status).toBe('error');
  expect((await ola('POST', '/user/verify/free/', { ...form, stickers: '0', value: 0 })).status).toBe('error');
  expect(await money()).toBe(20);
  const order = { ...form, stickers: '2', value: 4.97, token: 'one' };
  expect((await ola('POST', '/user/verify/', { ...order, home_number: ' ' })).status).toBe('validation');
  expect((await ola('POST', '/user/verify/', order)).status).toBe('ok');
  // The same token marks the same order, so it is answered with ok and not charged again: 20 -
  // 4.97 = 15.03. A new token is a new order, and that is refused.
  expect((await ola('POST', '/user/verify/', order)).status).toBe('ok'); // its first answer got lost
  expect((await ola('POST', '/user/verify/', { ...order, token: 'two' })).status).toBe('error');
  expect(await money()).toBe(15.03);

  const { code } = town.control.outbox().at(-1)!;
  expect((await ola('PUT', '/user/verify/', { code: '' })).status).toBe('error');
  expect((await ola('PUT', '/user/verify/', { code })).status).toBe('ok');
  expect((await ola('GET', '/user/profile/')).user.verified).toBe(true);
});

test('Eva has her letter for nothing, and ten wrong codes close the way for a day', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const eva = await town.as('eva');
  const address = { name: 'Eva', last_name: 'Lindner', country: 'Germany', state: 'Berlin', city: 'Berlin', street: '', home_number: '1', zip: '10115' };
  expect((await eva('POST', '/user/verify/free/', address)).status).toBe('ok');
  const { code } = town.control.outbox().at(-1)!;
  const enter = async (typed: string) => (await eva('PUT', '/user/verify/', { code: typed })).errors;
  // The clock stands still during the guesses, so all ten fall on one day. The eleventh try is
  // refused although its code is right.
  for (let guess = 0; guess < 10; guess++) expect(await enter('wrong')).toBe('Wrong code');
  expect(await enter(code)).toBe('Too many attempts. Try again tomorrow');
  vi.setSystemTime(Date.now() + 25 * HOUR_MS);
  expect(await enter(code)).toBeUndefined();
});

test('wherever Ola picks a city, the town knows where it lies', async () => {
  const ola = await town.as('ola');
  const suggested = async (text: string): Promise<string[]> => {
    const { results } = await (await fetch(`http://127.0.0.1:${town.ports.rest}/maps/api/geocode/json?address=${encodeURIComponent(text)}`)).json();
    return results.map(({ address_components: parts }: { address_components: { long_name: string }[] }) => `${parts.at(-1)!.long_name}, ${parts[0]!.long_name}`);
  };
  // Unfinished, without accents, or in another language or script: the first suggestion must still
  // be the town's own name for the place.
  const typed = {
    Warsz: 'Poland, Warsaw', torun: 'Poland, Toruń', Sopot: 'Poland, Sopot', Вена: 'Austria, Vienna', Wien: 'Austria, Vienna', Roma: 'Italy, Rome',
    Venice: 'Italy, Venice', Valencia: 'Spain, Valencia',
  };
  for (const [text, place] of Object.entries(typed)) {
    expect((await suggested(text))[0]).toBe(place);
  }
  expect(await suggested(' ')).toEqual([]);
  expect(await ola('GET', '/users-listing/place?city=Venice')).toMatchObject({ lat: '45.43713', lng: '12.33265' });
  // With `geocode` null, the coordinates can come from the location text alone. Lebanon is here a
  // city named like a country.
  for (const location of [...await suggested('wash'), ...await suggested('s'), ...await suggested('pri'), 'United States, Lebanon']) {
    await ola('PUT', '/user/profile/', { location, geocode: null });
    const { user } = await ola('GET', '/user/profile/');
    // The location stands on both sides so that a failure names the place that wasn't found.
    expect({ location, latitude: user.latitude }).toEqual({ location, latitude: expect.any(Number) });
  }
});

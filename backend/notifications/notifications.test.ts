/*
 * Follows notices from the deed that causes them to the phone that reads them, each test in a town
 * of its own. Calls, follows and map windows go in through the same routes that an app uses, or
 * straight through `notify` where many are needed. What comes out is checked as history, as pushes
 * on a socket and as unread counts.
 */
import type { ConnectionRecord } from '../../contract/records.ts';
import { connections } from '../connections/connections.ts';
import { openTown } from '../testing.ts';
import { notify } from './notifications.ts';

test('A phone that syncs its call history upwards and downwards ends up with every entry once', async () => {
  const town = await openTown();
  const [ola, bartek] = [await town.as('ola'), await town.as('bartek')];
  const [olaId, bartekId] = ['ola', 'bartek'].map(nick => town.backend.town.byNick(nick)!.id) as [number, number];
  const cancel = async (times: number): Promise<void> => {
    for (let time = 0; time < times; time++) {
      vi.setSystemTime(Date.now() + 10_000);
      const calls = connections(town.backend.town);
      const call = calls.place({ kind: 'video', client: olaId, drovante: bartekId, hourlyPrice: 36 });
      // Both may report it, and neither makes more of it.
      for (const who of [ola, bartek]) {
        // In each round Ola reports first and so counts as the one who gave up. Bartek's report of
        // the same call adds no second notice, so 45 rounds make 45 entries and not 90.
        await who('POST', '/user/notification/?connection-type=video', { sender: bartekId, user: olaId, type: 'connection-cancel' });
      }
      calls.end(call);
    }
  };
  vi.useFakeTimers({ toFake: ['Date'] });
  await cancel(45);

  const stored: ConnectionRecord[] = [];
  const tokens = (): number[] => stored.map(entry => entry.time_token);
  const sync = async (direction: 'up' | 'down'): Promise<number> => {
    // Upwards asks for what is newer than the newest stored entry, downwards for what is older
    // than the oldest. Both bounds are exclusive, so no entry comes twice.
    const token = !stored.length ? 0 : direction === 'up' ? Math.max(...tokens()) : Math.min(...tokens());
    const { notifications } = await ola('GET', `/user/notification/connection-history/sync/${token}${direction === 'down' ? '?direction=down' : ''}`);
    stored.push(...notifications);
    return notifications.length;
  };
  await sync('up');
  await cancel(30); // more than a page while the phone slept
  // Going up from a filled store has no page limit; a cut at 20 would leave a gap of 10 that
  // neither direction fetches later.
  expect(await sync('up')).toBe(30);
  // The first sync took 20 of the 45, so going down brings 20, then 5, then 0, which ends the
  // loop.
  while (await sync('down'));
  expect(stored).toHaveLength(75);
  expect(new Set(tokens()).size).toBe(75);

  // Both sides see the same call differently: she gave up, he missed it.
  const [his] = (await bartek('GET', '/user/notification/connection-history/sync/0')).notifications;
  expect([his.connection_canceled_by.id, his.was_read_by_sender]).toEqual([olaId, false]);
  // Clearing one's own history leaves the other's alone.
  await ola('POST', '/user/notification/connection-history/clear', {});
  expect((await ola('GET', '/user/notification/connection-history/sync/0')).notifications).toEqual([]);
  // Token 0 brings just the newest page, so 20 here is the page size and not all that he has.
  expect((await bartek('GET', '/user/notification/connection-history/sync/0')).notifications).toHaveLength(20);
  vi.useRealTimers();
  await town.close();
});

test('A push comes as long as its switch is on', async () => {
  const town = await openTown();
  const [ola, bartek, zoe] = [await town.as('ola'), await town.as('bartek'), await town.as('zoe')];
  const heard: string[] = [];
  for (const nick of ['ola', 'bartek']) (await town.connect(nick)).on('push', ({ additionalData }) => heard.push(`${nick} ${additionalData?.extras?.type}`));
  const { id } = town.backend.town.byNick('bartek')!;
  const window = { latitude: 52, longitude: 21, valid_until: '2099-01-01 12:00:00', valid_until_with_user_timezone: '2099-01-01 12:00:00' };

  await ola('POST', `/user/favourite/${id}`, {});
  await bartek('PUT', '/user/location/', window);
  await bartek('PUT', '/user/location/', { ...window, latitude: 53 }); // he moves, and is no news any more
  // Stops the push but not the notice: Zoe's follow still appears in his list below.
  await bartek('PUT', '/user/config/', { push_favourite_added: false });
  await zoe('POST', `/user/favourite/${id}`, {});
  expect((await bartek('GET', '/user/notification')).notifications.filter(({ type }: { type: string }) => type === 'favourite-add').length).toBeGreaterThan(1);
  // Without this the next PUT would merely move him in a running window, and Ola's silence would
  // say nothing about her switch.
  await bartek('DELETE', '/user/location/');
  await ola('PUT', `/user/favourite/push/${id}`, { push_new_map_position: false });
  await bartek('PUT', '/user/location/', window);
  // Ola hears this one last, so an unwanted push about his second window would stand before it in
  // the list.
  await bartek('POST', `/user/favourite/${town.backend.town.byNick('ola')!.id}`, {}); // the last word
  await expect.poll(() => heard).toEqual(['bartek notification_messages', 'ola new_location_messages', 'ola notification_messages']);
  await town.close();
});

test('45 notifications come in pages, and only those that were seen are no news any more', async () => {
  const town = await openTown();
  const bartek = await town.as('bartek');
  const [user, sender] = ['bartek', 'ola'].map(nick => town.backend.town.byNick(nick)!.id) as [number, number];
  const tell = () => notify(town.backend, { type: 'favourite-add', user, sender });
  const unread = async () => (await bartek('GET', '/user/notification/counter')).counter;
  // Not zero: the town starts with a call from Zoe that he missed just over a day ago.
  const before = await unread();
  // Many of these can fall in the same millisecond; each token is still at least one above the
  // last, which the count of 40 different ones relies on.
  for (let time = 0; time < 45; time++) tell();
  expect(await unread()).toBe(before + 45);

  const page = async (number: number) => (await bartek('GET', `/user/notification/paginated?page=${number}`)).notifications
    .map((notice: ConnectionRecord) => notice.time_token) as number[];
  const [first, second] = [await page(1), await page(2)];
  expect([first.length, new Set([...first, ...second]).size]).toEqual([20, 40]);
  tell(); // while he looks at the first page
  await bartek('GET', `/user/notification/paginated?readed=1&oldest=${first.at(-1)}&newest=${first[0]}`);
  // Of 46 new notices the 20 on the first page are read. The one that came meanwhile has a token
  // above `newest` and stays unread.
  expect(await unread()).toBe(before + 26);
  await town.close();
});

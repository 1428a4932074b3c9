import { TestBed } from '@angular/core/testing';
import { openDB } from 'idb';
import type { ChatGroup, ConnectionRecord, UserRecord } from '@contract/records';
import { ENVIRONMENT } from '../../platform/environment';
import { priceRange } from '../helpers/search-summary';
import { ApiService } from '../requests/api.service';
import { GlobalVar } from '../users/global-var';
import { AppDatabase } from './app-database';

const BARTEK = { id: 2, nick: 'bartek', status: 'online', description: 'Przewodnik po Łodzi', photos: [{ id: 1 }, { id: 2 }] } as UserRecord;
const OLA = { id: 1, nick: 'ola' } as UserRecord;

/** Answers of the server by the beginning of the path; an error is thrown. */
let server: Record<string, unknown>;
let requests: string[];

const api = {
  async getAuthenticated(path: string) {
    requests.push(path);
    const answer = await Object.entries(server).find(([start]) => path.startsWith(start))?.[1] ?? new Error(`nobody answers ${path}`);
    if (answer instanceof Error) throw answer;
    return structuredClone(answer);
  },
};

/** Opens the app, again or in one more tab. */
function open(databasePassPhrase = 'correct horse'): AppDatabase {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [{ provide: ApiService, useValue: api }, { provide: ENVIRONMENT, useValue: { databasePassPhrase } }],
  });
  return TestBed.inject(AppDatabase);
}

/** The person leaves the app; whatever opens the database next finds it saved. */
function leave(): void {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  hidden.mockRestore();
}

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  requests = [];
  server = { '/user/profile/1?': { user: OLA }, '/user/profile/2?': { user: BARTEK } };
});

describe('the saved cache', () => {
  it('is there after a restart, and unreadable for others', async () => {
    const first = open();
    await first.own.saveAppConfig({ token: 'secret-token', userId: 1 });
    await first.users.loadUserById(2);
    leave();

    const again = open();
    expect(await again.own.loadAppConfig()).toMatchObject({ token: 'secret-token', userId: 1 });
    expect(await again.users.loadUserById(2)).toEqual(BARTEK);
    expect(requests).toHaveLength(1);

    const saved = await (await openDB('drovante_db')).getAll('collections');
    expect(saved).toHaveLength(2);
    for (const { data } of saved) expect(new TextDecoder('latin1').decode(data)).not.toMatch(/secret-token|bartek/);
  });

  it('starts empty under another pass phrase, and works', async () => {
    await open().own.saveAppConfig({ token: 'old' });
    const other = open('another one');
    expect(await other.own.loadAppConfig()).toEqual({ token: null });
    await other.own.saveAppConfig({ token: 'new' });
    expect(await open('another one').own.loadAppConfig()).toMatchObject({ token: 'new' });
  });

  it('keeps what two open tabs change in one record at the same time', async () => {
    const [one, other] = [open(), open()];
    await one.users.saveUserProfile(BARTEK);
    await other.users.loadUserById(2);
    await Promise.all([one.users.updateUserDataById(2, { status: 'free' }), other.users.updateUserInFavourite(2)]);
    leave();
    const both = { ...BARTEK, status: 'free', is_in_my_favourite: true };
    expect(await open().users.loadUserById(2)).toEqual(both);
    await vi.waitFor(async () => expect(await one.users.loadUserById(2)).toEqual(both));
  });

  it('is gone after the sign-out, also in another tab and with its unsaved changes', async () => {
    const [one, other] = [open(), open()];
    await other.searches.saveUserFinder({ city: 'Gdynia' });
    leave();
    await one.searches.saveUserFinder({ city: 'Warszawa' });
    await one.clearData();
    await one.recreateDatabase();
    expect(await one.searches.loadUserFinder()).toEqual([]);
    await vi.waitFor(async () => expect(await other.searches.loadUserFinder()).toEqual([]));
    leave();
    expect(await open().searches.loadUserFinder()).toEqual([]);
  });
});

describe('other users', () => {
  it('are updated by a newer card without losing the rest of the profile', async () => {
    const database = open();
    await database.users.saveUserProfile(BARTEK);
    await database.users.saveUserProfile({ id: 2, status: 'free' } as UserRecord);
    await database.users.updateUserDataById(2, { photos: [], last_login_at: { title: 'minAgo', value: 3 } });
    await database.users.updateUserDataById(2, { last_login_at: { value: 4 } });
    expect(await database.users.loadUserById(2)).toEqual({ ...BARTEK, status: 'free', photos: [], last_login_at: { title: 'minAgo', value: 4 } });
  });

  it('come from the cache ten at a time, in the order of their list and without oneself', async () => {
    const database = open();
    TestBed.inject(GlobalVar).setUserId(4);
    for (let id = 15; id > 0; id--) {
      await database.users.saveUserProfile({ id, order_position: id - 2, is_in_my_favourite: id !== 6 } as UserRecord);
    }
    expect((await database.users.getUsers('favourite')).map(({ user_id }) => user_id)).toEqual([3, 5, 7, 8, 9, 10, 11, 12, 13, 14]);
  });
});

it('the conversations that the chat list showed last are there after a restart, the latest first', async () => {
  const groups = [9, 12].map(time_token => ({ user: { id: 2, nick: 'bartek' }, content: 'Hej', time_token }) as ChatGroup);
  await open().conversations.saveChatGroups([groups[1]]);
  await TestBed.inject(AppDatabase).conversations.saveChatGroups(groups);
  leave();
  expect(await open().conversations.loadChatGroups()).toMatchObject([groups[1], groups[0]]);
});

describe('the connection history', () => {
  const entries = (...tokens: number[]) => ({ notifications: tokens.map(time_token => ({ time_token }) as ConnectionRecord) });
  const tokens = (list: ConnectionRecord[]) => list.map(({ time_token }) => time_token);
  const SYNC = '/user/notification/connection-history/sync/';

  it('can be synchronised again after a failed request', async () => {
    const database = open();
    server[SYNC] = new Error('no network');
    await expect(database.connections.syncConnections()).rejects.toThrow('no network');
    server[SYNC] = entries(7);
    expect(tokens(await database.connections.syncConnections())).toEqual([7]);
  });

  it('of one user does not reach the next one', async () => {
    const database = open();
    const late = Promise.withResolvers<unknown>();
    server[SYNC] = late.promise;
    const syncing = database.connections.syncConnections();
    await vi.waitFor(() => expect(requests).toHaveLength(1));
    await database.clearData();
    late.resolve(entries(7));
    expect(await syncing).toEqual([]);
    expect(await database.connections.getConnections()).toEqual([]);
  });

  it('fetches each entry once and is read in pages, newest first', async () => {
    const database = open();
    server[SYNC] = entries(...Array.from({ length: 25 }, (_, index) => index + 10));
    const [all, none] = await Promise.all([database.connections.syncConnections(), database.connections.syncConnections()]);
    expect([all.length, none.length]).toEqual([25, 0]);
    server[SYNC] = entries(34, 35);
    expect(tokens(await database.connections.syncConnections())).toEqual([35]);
    server[SYNC] = entries(9);
    await database.connections.syncConnectionsEarlier();
    expect(requests).toEqual([`${SYNC}0`, `${SYNC}34`, `${SYNC}34`, `${SYNC}10?direction=down`]);
    expect(tokens(await database.connections.getConnections())[0]).toBe(35);
    expect(tokens(await database.connections.getMoreConnections(1))).toEqual([15, 14, 13, 12, 11, 10, 9]);
  });

  it('tells no age that was true at another time, and loses what was deleted elsewhere', async () => {
    const database = open();
    const answer = (...given: [number, string][]) => ({ notifications: given.map(([time_token, ago]) => ({ time_token, ago })) });
    // These tokens are no times, from which an age could be told.
    const kept = async () => (await database.connections.getConnections()).map(({ time_token, ago }) => [time_token, ago]);
    vi.useFakeTimers({ toFake: ['Date'] });
    server[SYNC] = answer([9, 'now'], [8, 'now'], [7, '1 min. ago'], [6, '2 min. ago']);
    await database.connections.syncConnections();
    vi.advanceTimersByTime(120_000);
    expect(await kept()).toEqual([[9, ''], [8, ''], [7, ''], [6, '']]);
    server[SYNC] = answer([9, '2 min. ago'], [7, '3 min. ago']);
    await database.connections.syncConnectionsEarlier(10);
    expect(await kept()).toEqual([[9, '2 min. ago'], [7, '3 min. ago'], [6, '']]);
    server[SYNC] = answer();
    await database.connections.syncConnectionsEarlier(9);
    expect(await kept()).toEqual([[9, '2 min. ago']]);
    vi.useRealTimers();
  });
});

it('the own account is fetched once for everybody who asks', async () => {
  const database = open();
  Object.assign(server, {
    '/user/profile/': { user: OLA }, '/user/tag/': { tags: ['#city'] }, '/user/photo/': { photos: [] }, '/user/language/': { languages: [] },
  });
  const [one, other] = await Promise.all([database.own.getUserConfig(), database.own.getUserConfig()]);
  expect(one).toEqual(other);
  expect(one.content).toMatchObject({ nick: 'ola', tags: ['#city'], dark_mode: false });
  expect(requests).toHaveLength(4);
});

it('a search is remembered once, whatever its page, and the last used comes first', async () => {
  const database = open();
  vi.useFakeTimers({ toFake: ['Date'] });
  for (const params of [{ city: 'Warszawa' }, { city: 'Gdynia', page: 1 }, { city: 'Warszawa', page: 2 }]) {
    vi.advanceTimersByTime(5);
    await database.searches.saveUserFinder(params);
  }
  const cities = async () => (await database.searches.loadUserFinder()).map(({ city }) => city);
  expect(await cities()).toEqual(['Gdynia', 'Warszawa']);
  vi.advanceTimersByTime(5);
  await database.searches.updateDateOfCurrentUserFinder((await database.searches.loadUserFinder())[1]);
  vi.useRealTimers();
  expect(await cities()).toEqual(['Warszawa', 'Gdynia']);
});

it('past searches come to a new device, and go when another one has deleted them', async () => {
  const database = open();
  const cities = async () => (await database.searches.loadUserFinder()).map(({ city }) => city);
  server['/user/finder/'] = { finders: [{ city: 'Gdynia', active: '0', price_from: '5', price_to: '999' }, { city: 'Sopot' }] };
  await database.searches.syncSearchHistory();
  expect(await cities()).toEqual(['Gdynia', 'Sopot']);
  expect(priceRange((await database.searches.loadUserFinder())[0])).toBe('$5-$100');
  server['/user/finder/'] = { finders: [{ city: 'gdynia', active: false, price_from: 5, price_to: 999 }] };
  await new Promise(resolve => setTimeout(resolve, 2));
  const syncing = database.searches.syncSearchHistory();
  await database.searches.saveUserFinder({ city: 'Hel' });
  await syncing;
  expect(await cities()).toEqual(['Hel', 'Gdynia']);
});

import { TestBed } from '@angular/core/testing';
import { Device } from '../../platform/device';
import { ENVIRONMENT } from '../../platform/environment';
import { EventBus } from '../events/event-bus';
import { KeyValueStore } from '../storage/key-value-store';
import { ApiProfile } from './api-profile';
import { ApiUserFind } from './api-user-find';
import { ApiError, ApiService, Refusal } from './api.service';

let stored: Record<string, unknown>;
let sent: { address: string; method: string; headers: Record<string, string>; body?: string }[];
let answer: (address: string, signal?: AbortSignal) => Response | Promise<Response>;
let relogins: number;
const identity = { device: 'browser' as string | null, uuid: 'browser.2' as string | null, platform: 'web' as string | null };

beforeEach(() => {
  stored = { token: 'olas-token' };
  sent = [];
  answer = () => Response.json({ status: 'ok' });
  vi.stubGlobal('fetch', async (address: string, request: RequestInit) => {
    sent.push({ address, ...request } as (typeof sent)[0]);
    return answer(address, request.signal ?? undefined);
  });
  TestBed.configureTestingModule({
    providers: [
      { provide: ENVIRONMENT, useValue: { apiServerURL: 'https://drovo.test:93' } },
      { provide: KeyValueStore, useValue: { get: async (key: string) => stored[key] ?? null } },
      { provide: Device, useValue: { identity: async () => identity } },
    ],
  });
  relogins = 0;
  TestBed.inject(EventBus).subscribe('relogin', () => relogins++);
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test.each([
  [undefined, 'https://drovo.test:93/api/wallet/'],
  ['pl', 'https://drovo.test:93/api/wallet/'],
  ['de', 'https://drovo.test:93/de/api/wallet/'],
])('the interface language %s is part of the address', async (translator, address) => {
  stored['translator'] = translator;
  await TestBed.inject(ApiService).getAuthenticated('/wallet/');
  expect(sent[0]!.address).toBe(address);
});

test('only signed-in requests carry the token and name the tab, all name the device', async () => {
  const api = TestBed.inject(ApiService);
  await api.postAuthenticated('/user/tag/', { tags: ['#piano'], note: undefined, place: null });
  await api.post('/login/', {});
  stored = {};
  Object.assign(identity, { device: null, uuid: null, platform: null });
  await api.getAuthenticated('/wallet/');
  expect(sent.map(({ headers }) => headers)).toEqual([
    { 'Authorization': 'Bearer olas-token', 'X-Device-Uuid': 'browser.2', 'X-Device-Platform': 'web' },
    { 'X-Device-Uuid': 'browser', 'X-Device-Platform': 'web' },
    { 'Authorization': 'Bearer null', 'X-Device-Uuid': 'null', 'X-Device-Platform': 'null' },
  ]);
  expect(sent[0]!.body).toBe('{"tags":["#piano"],"place":null}');
});

describe('a refused token', () => {
  const refuse = () => new Response('{}', { status: 401 });

  test('signs out once, however many requests it breaks', async () => {
    answer = refuse;
    const api = TestBed.inject(ApiService);
    const results = await Promise.allSettled([api.getAuthenticated('/a'), api.putAuthenticated('/b'), api.deleteAuthenticated('/c')]);
    expect(results.map(result => result.status === 'rejected' && (result.reason as ApiError).status)).toEqual([401, 401, 401]);
    expect(relogins).toBe(1);
    stored['token'] = 'next-token';
    await expect(api.getAuthenticated('/a')).rejects.toThrow();
    expect(relogins).toBe(2);
  });

  test('does not end the session that began meanwhile, nor one without a token', async () => {
    answer = () => {
      stored['token'] = 'barteks-token';
      return refuse();
    };
    const api = TestBed.inject(ApiService);
    await expect(api.getAuthenticated('/wallet/')).rejects.toBeInstanceOf(ApiError);
    await expect(api.post('/login/', {})).rejects.toBeInstanceOf(ApiError);
    expect(relogins).toBe(0);
  });
});

test('every request ends: without network or answer, with an error and with a page that is no answer', async () => {
  const { timeout } = AbortSignal;
  vi.spyOn(AbortSignal, 'timeout').mockImplementation(() => timeout.call(AbortSignal, 10));
  const api = TestBed.inject(ApiService);
  const failures = [
    [() => Promise.reject(new TypeError('offline')), 0],
    [(_: string, signal?: AbortSignal) => new Promise<Response>((_resolve, reject) => signal?.addEventListener('abort', reject)), 0],
    [() => new Response('', { status: 500 }), 500],
    [() => new Response('<html>'), 200],
  ] as const;
  for (const [failure, status] of failures) {
    answer = failure;
    await expect(api.getAuthenticated('/wallet/')).rejects.toMatchObject({ status });
  }
  expect(relogins).toBe(0);
});

test.each<[string, unknown, boolean]>([
  ['the word for it', { status: 'ok' }, true],
  ['its data alone', { wallet: 20 }, true],
  ['nothing', undefined, true],
  ['a flag', { status: true }, true],
  ['how somebody is seen now', { status: 'taken' }, true],
  ['no errors', { errors: {}, error: null }, true],
  ['another word', { status: 'validation' }, false],
  ['what failed', { error: 'nick' }, false],
  ['a message for a field', { errors: { password: 'Wrong password' } }, false],
])('a request that is answered with %s', async (_what, body, isAccepted) => {
  answer = () => new Response(body === undefined ? '' : JSON.stringify(body));
  const done = await TestBed.inject(ApiProfile).updateProfile({ nick: 'ola' }).then(() => true, (error: unknown) => !(error instanceof Refusal));
  expect(done).toBe(isAccepted);
});

test('a refused profile is no saved profile', async () => {
  answer = () => Response.json({ status: 'validation', message: 'Too long' });
  await expect(TestBed.inject(ApiProfile).updateProfile({ nick: 'ola' })).rejects.toThrow('Too long');
  answer = () => Response.json({ status: 'error' });
  await expect(TestBed.inject(ApiProfile).getProfileByUserId(7)).rejects.toBeInstanceOf(Refusal);
});

test('a search keeps its order, its defaults and its special characters', async () => {
  const find = TestBed.inject(ApiUserFind);
  await find.searchListing({});
  await find.searchListing({ latitude: 52.2, by_avatar: false, content: 'piano & voice', price_from: 0, city: '', gender: null });
  await find.getMarkersForMapSearchResult([3], 1, 2, 3, 4, { latitude: 52.2, source: 'search', type: 'favourite' });
  await find.getMarkersForMapSearchResult([], 1, 2, 3, 4);
  expect(sent.map(({ address }) => address.split('?')[1])).toEqual([
    'find=true&save=off&type=all&source=empty',
    'find=true&content=piano%20%26%20voice&city=&price_from=0&save=off&type=all&source=empty&by_avatar=false&latitude=52.2',
    'find=true&save=off&type=favourite',
    'find=true',
  ]);
});

import { TestBed } from '@angular/core/testing';
import { OwnAccountCache } from '../database/own-account';
import { ApiService } from '../requests/api.service';
import { KeyValueStore } from '../storage/key-value-store';
import { GlobalVar } from './global-var';
import { UserProvider } from './user-provider';

let stored: Record<string, unknown>;
let saved: unknown[];
let whileAsking: () => void;
const getAuthenticated = vi.fn(async () => {
  whileAsking();
  return {
    user: { id: 1, nick: 'ola', status: 'online', status_title: 'free', is_drovante: false },
    wallet: { value: 20, value_promo: null }, version: '1.0.0', languages: [], photos: [],
    notificationCounter: 3, promoCoinCounter: 0, fastMessageCounter: 1, welcome_info: { content: 'Hi [nick]', subcontent: '' },
  };
});

beforeEach(() => {
  stored = { token: 'olas-token' };
  saved = [];
  whileAsking = () => undefined;
  getAuthenticated.mockClear();
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: { getAuthenticated } },
      { provide: OwnAccountCache, useValue: { saveMyAccountAsUserConfig: async (user: unknown) => void saved.push(user) } },
      {
        provide: KeyValueStore,
        useValue: { get: async (key: string) => stored[key] ?? null, set: async (key: string, value: unknown) => void (stored[key] = value) },
      },
    ],
  });
});

test('a refresh brings the own account to every screen, the storage and the local database', async () => {
  const provider = TestBed.inject(UserProvider);
  await provider.getMyAccountAndData();
  expect(provider.currentUser()).toMatchObject({ nick: 'ola', status: 'free', wallet: { value: 20 }, version: '1.0.0' });
  expect([provider.notificationCounter(), provider.fastMessageCounter(), provider.welcomeInfo()?.content]).toEqual([3, 1, 'Hi [nick]']);
  expect(stored).toMatchObject({ user_id: 1, is_drovante: false, user_status: 'free' });
  await vi.waitFor(() => expect(saved).toEqual([provider.currentUser()]));
});

test('a presence chosen on another device stays the chosen one during a call and after it', async () => {
  const provider = TestBed.inject(UserProvider);
  await provider.getMyAccountAndData();
  await vi.waitFor(() => expect(saved).toHaveLength(1));
  const shown = (['ghost', 'taken', 'ghost', 'online'] as const).map(status => {
    TestBed.inject(GlobalVar).setUserStatus(status);
    return [provider.currentUser().status, provider.currentUser().status_title];
  });
  expect(shown).toEqual([['ghost', 'ghost'], ['ghost', 'taken'], ['ghost', 'ghost'], ['free', 'online']]);
});

test('what was saved while a refresh was under way is not replaced by its older answer', async () => {
  const provider = TestBed.inject(UserProvider);
  const seen: unknown[] = [];
  provider.currentUser.subscribe(({ nick }) => void seen.push(nick));
  whileAsking = () => {
    whileAsking = () => undefined;
    provider.change({ nick: 'olga' });
  };
  await provider.getMyAccountAndData();
  expect([getAuthenticated.mock.calls.length, seen]).toEqual([2, [undefined, 'olga', 'ola']]);
  await vi.waitFor(() => expect(saved).toHaveLength(1));
});

test('nobody signed in: no request; signed out meanwhile: the answer is dropped', async () => {
  const provider = TestBed.inject(UserProvider);
  whileAsking = () => delete stored['token'];
  await provider.getMyAccountAndData();
  await provider.getMyAccountAndData();
  expect(getAuthenticated).toHaveBeenCalledTimes(1);
  expect([provider.currentUser(), saved, stored]).toEqual([{}, [], {}]);
});

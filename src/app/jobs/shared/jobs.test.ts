/*
 * Tests Jobs with stubbed requests and pages, and reads the outcome from the calls those stubs
 * recorded. The first test takes a client's request through its obstacles to a toast or a page.
 * The second overlaps several arrivals of a Drovante's request and checks which ones count as
 * agreed on in the chat.
 */
import { TestBed } from '@angular/core/testing';
import type { UserRecord } from '@contract/records';
import { Calls } from '../../calls/shared/calls.service';
import { ChangedPrice } from '../../calls/shared/price-question/changed-price.service';
import { AppDatabase } from '../../core/database/app-database';
import { Pages } from '../../core/pages/pages';
import { ApiProfile } from '../../core/requests/api-profile';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { UserProvider } from '../../core/users/user-provider';
import { Permissions } from '../../platform/permissions';
import { Toasts } from '../../ui/toasts';
import { ApiInPerson } from './api-in-person';
import { Jobs } from './jobs.service';

/**
 * The presence that passes each check; the rows below spoil one value at a time.
 */
const free = { status: 'free', status_title: 'free', my_profile_status: 'free', blocked: false, my_wallet: 1, price: 36 };

// Each row holds a name, the presence, the status of the preparation and the expected toast, where
// null means that the page opens. The last row passes the presence checks and is turned down only
// by the preparation.
test.each([
  ['a dollar is enough', free, 'ok', null],
  ['99 cents are not', { ...free, my_wallet: 0.99 }, 'ok', 'wallet0value'],
  ['a blocked pair', { ...free, blocked: true }, 'ok', 'nieMoznaWykonacPolaczeniaUzytkownikZablokowany'],
  ['in a call, though free by choice', { ...free, status_title: 'taken' }, 'ok', 'uzytkownikJestTerazNiedostapny'],
  ['out of reach', free, 'error', 'nieMoznaNawiazacPolaczenieZUzytkownikiem'],
])('asking somebody to come: %s', async (_case, presence, status, refusal) => {
  const show = vi.fn();
  const open = vi.fn();
  // Toasts has nothing but show: an exception inside ask would look for failure, reject and fail
  // the test instead of passing as a refusal.
  TestBed.configureTestingModule({
    providers: [
      { provide: UserProvider, useValue: { currentUser: () => ({ id: 1 }) } },
      { provide: ApiUserStatus, useValue: { getStatusByUserId: async () => presence } },
      { provide: Calls, useValue: { isBusy: async () => false } },
      { provide: ChangedPrice, useValue: { now: async () => 36, agreesTo: async () => true } },
      { provide: ApiInPerson, useValue: { prepareInPerson: async () => ({ status, uuid: 'phone', connection: 'job' }) } },
      { provide: AppDatabase, useValue: { users: { changeUserStatusById: async () => undefined } } },
      { provide: Permissions, useValue: { state: async () => 'granted' } },
      { provide: Pages, useValue: { open } },
      { provide: Toasts, useValue: { show } },
    ],
  });
  // The id differs from the own id 1, because ask answers false at once for oneself.
  expect(await TestBed.inject(Jobs).ask({ id: 2 } as UserRecord)).toBe(!refusal);
  expect(show.mock.calls.map(([text]) => text)).toEqual(refusal ? [refusal] : []);
  expect(open.mock.calls.map(([page]) => page)).toEqual(refusal ? [] : ['location-client']);
});

test('What was agreed on in the chat begins by itself, also when it is found waiting meanwhile; what the same client asks for next rings', async () => {
  // Holds the page open call unfinished, so that the second request arrives while the first is
  // still opening.
  const { promise: loaded, resolve: load } = Promise.withResolvers<void>();
  const open = vi.fn<(page: string, parameters: { from_make_deal: boolean }) => Promise<void>>(() => loaded);
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiProfile, useValue: { getProfileByUserId: async (id: number) => ({ user: { id } }) } },
      { provide: Pages, useValue: { open } },
      { provide: Toasts, useValue: {} },
    ],
  });
  const jobs = TestBed.inject(Jobs);
  const told = jobs.receive(1, true);
  // The first request has to be counted before the second begins. Otherwise both would start from
  // received = 0, and the second would be dropped as already handled.
  await vi.waitFor(() => expect(open).toHaveBeenCalledTimes(1));
  // Comes without the flag, yet within the ten seconds in which client 1 is remembered as agreed,
  // so it opens with true.
  const found = jobs.receive(1);
  await vi.waitFor(() => expect(open).toHaveBeenCalledTimes(2));
  load();
  await Promise.all([told, found]);
  // Both openings have finished and cleared the memory, so the same client now gives false.
  await jobs.receive(1);
  expect(open.mock.calls.map(([, { from_make_deal }]) => from_make_deal)).toEqual([true, true, false]);
});

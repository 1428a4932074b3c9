import { TestBed } from '@angular/core/testing';
import { PairPresence } from '../../calls/shared/pair-presence.service';
import { AppDatabase } from '../../core/database/app-database';
import { SocketChannel } from '../../core/events/socket-channel';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { UserProvider } from '../../core/users/user-provider';
import { Toasts } from '../../ui/toasts';
import { ApiInPerson } from './api-in-person';
import { InPersonRequest } from './in-person-request.service';

const free = { status: 'free', status_title: 'free', my_profile_status: 'free', blocked: false, my_wallet: 1 };

test.each([
  ['a dollar is enough', free, 'ok', null],
  ['99 cents are not', { ...free, my_wallet: 0.99 }, 'ok', 'wallet0value'],
  ['a blocked pair', { ...free, blocked: true }, 'ok', 'nieMoznaWykonacPolaczeniaUzytkownikZablokowany'],
  ['in a call, though free by choice', { ...free, status_title: 'taken' }, 'ok', 'uzytkownikJestTerazNiedostapny'],
  ['too far away', free, 'error', 'nieMoznaNawiazacPolaczenieZUzytkownikiem'],
])('asking somebody to come: %s', async (_case, presence, status, refusal) => {
  const change = vi.fn();
  const emit = vi.fn();
  const show = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: UserProvider, useValue: { currentUser: () => ({ id: 1 }) } },
      { provide: PairPresence, useValue: { change } },
      { provide: ApiUserStatus, useValue: { getStatusByUserId: async () => presence } },
      { provide: ApiInPerson, useValue: { prepareInPerson: async () => ({ status, uuid: 'job' }) } },
      { provide: AppDatabase, useValue: { users: { changeUserStatusById: async () => undefined } } },
      { provide: SocketChannel, useValue: { emit } },
      { provide: Toasts, useValue: { show } },
    ],
  });
  expect(await TestBed.inject(InPersonRequest).drovantePerson(2)).toBe(!refusal);
  expect(show.mock.calls.map(([text]) => text)).toEqual(refusal ? [refusal] : []);
  expect(emit.mock.calls.map(([event]) => event)).toEqual(refusal ? [] : ['location-connection-start']);
  expect(change.mock.calls).toEqual(refusal ? [] : [[{ id: 2 }, 'taken']]);
});

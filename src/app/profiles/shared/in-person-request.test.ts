import { TestBed } from '@angular/core/testing';
import { AppDatabase } from '../../core/database/app-database';
import { GlobalVar } from '../../core/global-var';
import { ApiInPerson } from '../../core/requests/api-in-person';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { ApiWallet } from '../../core/requests/api-wallet';
import { SocketChannel } from '../../core/socket-channel';
import { UserProvider } from '../../core/user-provider';
import { Toasts } from '../../ui/toasts';
import { InPersonRequest } from './in-person-request.service';

const free = { status: 'free', status_title: 'free', blocked: false };

test.each([
  ['half a dollar and half a promotional one are enough', free, { value: 0.5, value_promo: 0.5 }, 'ok', null],
  ['99 cents are not', free, { value: 0.99, value_promo: null }, 'ok', 'wallet0value'],
  ['a blocked pair', { ...free, blocked: true }, { value: 20 }, 'ok', 'nieMoznaWykonacPolaczeniaUzytkownikZablokowany'],
  ['in a call, though free by choice', { ...free, status_title: 'taken' }, { value: 20 }, 'ok', 'uzytkownikJestTerazNiedostapny'],
  ['too far away', free, { value: 20 }, 'error', 'nieMoznaNawiazacPolaczenieZUzytkownikiem'],
])('asking somebody to come: %s', async (_case, presence, wallet, status, refusal) => {
  const emit = vi.fn();
  const show = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: UserProvider, useValue: { getStatusOfMyAccount: async () => 'free' } },
      { provide: GlobalVar, useValue: { getUserId: async () => 1, setUserStatus: () => undefined } },
      { provide: ApiUserStatus, useValue: { getStatusByUserId: async () => presence } },
      { provide: ApiWallet, useValue: { getWallet: async () => ({ wallet }) } },
      { provide: ApiInPerson, useValue: { prepareInPerson: async () => ({ status, uuid: 'job' }) } },
      { provide: AppDatabase, useValue: { users: { changeUserStatusById: async () => undefined } } },
      { provide: SocketChannel, useValue: { emit } },
      { provide: Toasts, useValue: { show } },
    ],
  });
  expect(await TestBed.inject(InPersonRequest).drovantePerson(2)).toBe(!refusal);
  expect(show.mock.calls.map(([text]) => text)).toEqual(refusal ? [refusal] : []);
  expect(emit.mock.calls.map(([event]) => event)).toEqual(refusal ? [] : ['location-connection-start', 'user-status-change']);
});

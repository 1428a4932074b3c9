import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { UserProvider } from '../../core/users/user-provider';
import { Toasts } from '../../ui/toasts';
import { ApiWallet } from './api-wallet';
import { Balance } from './balance.service';
import { Payouts } from './payouts.service';
import { Pin } from './pin.service';
import { Transfers } from './transfers.service';

function setUp({ isPinRight = true, isAccepted = true } = {}) {
  const show = vi.fn();
  const save = vi.fn();
  const ordered: number[] = [];
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: OwnProfile, useValue: { save } },
      { provide: UserProvider, useValue: { currentUser: () => ({ id: 2, email_paypal: 'old@example.org', nick: 'bartek' }) } },
      { provide: Toasts, useValue: { show } },
      { provide: ApiWallet, useValue: { withdrawFromWallet: async () => undefined } },
      { provide: Balance, useValue: { read: async () => ({ main: 5010, total: 9000 }) } },
      { provide: Pin, useValue: { confirm: async () => isPinRight } },
      {
        provide: Transfers, useValue: {
          send: async (_receiver: number, dollars: number) => {
            if (!isAccepted) throw new Error('refused');
            ordered.push(dollars);
          },
        },
      },
    ],
  });
  return { payouts: TestBed.inject(Payouts), ordered, save, show };
}

test('between fifty dollars and all that was earned can be paid out, and only an accepted order is said to be received', async () => {
  const { payouts, ordered, show } = setUp();
  await expect(payouts.payOff(49.99)).rejects.toThrow('kwotaMusiBycWiekszaod');
  await expect(payouts.payOff(50.11)).rejects.toThrow('nieMaszWystarczajacejIlosciSrodkow');
  expect(show).not.toHaveBeenCalled();
  expect(await payouts.payOff(50.1)).toBe(true);
  expect(ordered).toEqual([50.1]);

  TestBed.resetTestingModule();
  const refused = setUp({ isAccepted: false });
  await expect(refused.payouts.payOff(50)).rejects.toThrow('refused');
  expect(refused.show).not.toHaveBeenCalled();
});

test('the PayPal address is saved alone, once the PIN was right', async () => {
  const wrong = setUp({ isPinRight: false });
  expect(await wrong.payouts.saveEmail('new@example.org')).toBe(false);
  expect(wrong.save).not.toHaveBeenCalled();

  TestBed.resetTestingModule();
  const right = setUp();
  expect(await right.payouts.saveEmail(' new@example.org ')).toBe(true);
  expect(right.save).toHaveBeenCalledWith({ email_paypal: 'new@example.org' });
});

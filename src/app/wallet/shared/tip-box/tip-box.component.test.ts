import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { AppDatabase } from '../../../core/database/app-database';
import { Panel } from '../../../core/panels/panel';
import { ApiError } from '../../../core/requests/api.service';
import { Toasts } from '../../../ui/toasts';
import { ApiTransaction } from '../api-transaction';
import { ApiWallet } from '../api-wallet';
import { TipBoxComponent } from './tip-box.component';

const tip = vi.fn();
let transactions: object[];
let published: unknown[];

function open() {
  TestBed.overrideComponent(TipBoxComponent, { set: { template: '', imports: [], styles: '' } });
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiWallet, useValue: { getWallet: async () => ({ wallet: { value: 5, value_promo: null } }) } },
      { provide: ApiTransaction, useValue: { setTipForLastDrovanteInPerson: tip, newest: async () => transactions } },
      { provide: Panel, useValue: new Panel(answer => published.push(answer)) },
      { provide: AppDatabase, useValue: { connections: { updateTransactionHistoryTip: async () => published.push('written') } } },
      { provide: Toasts, useValue: { show: async () => undefined, failure: async () => undefined } },
      { provide: TranslateService, useValue: { instant: (text: string) => text } },
    ],
  });
  const fixture = TestBed.createComponent(TipBoxComponent);
  fixture.componentRef.setInput('modeSendTip', true);
  fixture.componentRef.setInput('user', { id: 2, nick: 'bartek' });
  fixture.componentRef.setInput('transactionId', 7);
  // What the template does.
  const box = fixture.componentInstance as unknown as Record<'changedAmountTopUp', (any: string) => void>
    & { sendTip(): Promise<void>; errorMessage(): string | null; processingPayment(): boolean };
  return {
    box,
    send: (amount: string) => {
      box.changedAmountTopUp(amount);
      return box.sendTip();
    },
  };
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  transactions = [];
  published = [];
});
afterEach(() => vi.useRealTimers());

test('a refused tip says why and stays open, an accepted one closes the box', async () => {
  const { box, send } = open();
  tip.mockResolvedValueOnce({ status: 'error', message: 'Not enough money' }).mockResolvedValueOnce({ status: 'ok' });
  await send('3');
  expect([box.errorMessage(), box.processingPayment(), published]).toEqual(['Not enough money', false, []]);
  await send('3');
  await vi.runAllTimersAsync();
  expect(tip.mock.calls).toEqual([[7, 3], [7, 3]]);
  expect(published).toEqual(['written', 3]);
});

test('a tip whose answer got lost was given, also when only another attempt shows it', async () => {
  const { send } = open();
  transactions = [{ id: 7, tip: 3 }];
  tip.mockRejectedValueOnce(new ApiError(0, '/transaction-history/latest/tip/7'));
  await send('3');
  expect(published.splice(0)).toEqual(['written', 3]);
  tip.mockResolvedValueOnce({ status: 'error', message: 'You have already given a tip' });
  await send('5');
  expect(published).toEqual(['written', 3]);
});

import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { ApiError, Refusal } from '../../../core/api.service';
import { AppDatabase } from '../../../core/database/app-database';
import { EventBus } from '../../../core/event-bus';
import { ApiTransaction } from '../../../core/requests/api-transaction';
import { ApiWallet } from '../../../core/requests/api-wallet';
import { Toasts } from '../../../ui/toasts';
import { TipBoxComponent } from './tip-box.component';

const sendCash = vi.fn();
const tip = vi.fn();
let balance: number;
let published: unknown[];

function open(mode: 'modeSendTip' | 'modeSendCash') {
  TestBed.overrideComponent(TipBoxComponent, { set: { template: '', imports: [], styles: '' } });
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiWallet, useValue: { sendCash, getWallet: async () => ({ wallet: { value: balance, value_promo: null } }) } },
      { provide: ApiTransaction, useValue: { setTipForLastDrovanteInPerson: tip } },
      { provide: AppDatabase, useValue: { updateTransactionHistoryTip: async () => published.push('written') } },
      { provide: Toasts, useValue: { show: async () => undefined, failure: async () => undefined } },
      { provide: TranslateService, useValue: { instant: (text: string) => text } },
    ],
  });
  const bus = TestBed.inject(EventBus);
  for (const topic of ['connections:tip-send', 'connections:reload-listings', 'messenger:cash-sent', 'close-tip-box'] as const) {
    bus.subscribe(topic, value => published.push(value ?? topic));
  }
  const fixture = TestBed.createComponent(TipBoxComponent);
  fixture.componentRef.setInput(mode, true);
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
  balance = 5;
  published = [];
});
afterEach(() => vi.useRealTimers());

test('a refused tip says why and stays open, an accepted one closes the box', async () => {
  const { box, send } = open('modeSendTip');
  tip.mockResolvedValueOnce({ status: 'error', message: 'Not enough money' }).mockResolvedValueOnce({ status: 'ok' });
  await send('3');
  expect([box.errorMessage(), box.processingPayment(), published]).toEqual(['Not enough money', false, []]);
  await send('3');
  await vi.runAllTimersAsync();
  expect(tip.mock.calls).toEqual([[7, 3], [7, 3]]);
  expect(published).toEqual(['written', 3, 'connections:reload-listings', 'close-tip-box']);
});

test('money whose answer got lost is sent under its first token, also when the wallet is empty since', async () => {
  const { send } = open('modeSendCash');
  sendCash.mockRejectedValueOnce(new ApiError(0, '/wallet/send-cash/2')).mockResolvedValueOnce({ status: 'ok' });
  await send('5');
  expect(published).toEqual([]);
  balance = 0;
  await send('5');
  const tokens = sendCash.mock.calls.map(([, , token]) => token);
  expect([tokens.length, new Set(tokens).size]).toEqual([2, 1]);
  expect(published).toEqual([5]);
});

test('after a refusal the next attempt is a new one', async () => {
  const { send } = open('modeSendCash');
  sendCash.mockRejectedValueOnce(new Refusal({ status: 'error' })).mockResolvedValueOnce({ status: 'ok' });
  await send('5');
  await send('5');
  expect(new Set(sendCash.mock.calls.map(([, , token]) => token)).size).toBe(2);
});

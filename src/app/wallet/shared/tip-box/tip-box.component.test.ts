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
const transferOutcome = vi.fn();
const tip = vi.fn();
let balance: number;
let published: unknown[];

function open(mode: 'modeSendTip' | 'modeSendCash') {
  TestBed.overrideComponent(TipBoxComponent, { set: { template: '', imports: [], styles: '' } });
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiWallet, useValue: { sendCash, transferOutcome, getWallet: async () => ({ wallet: { value: balance, value_promo: null } }) } },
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

test('money whose answer got lost goes out again only when it has not arrived, also after the box was closed', async () => {
  const lost = new ApiError(0, '/wallet/send-cash/2');
  sendCash.mockRejectedValueOnce(lost).mockRejectedValueOnce(lost).mockResolvedValue({ status: 'ok' });
  transferOutcome
    .mockRejectedValueOnce(lost).mockRejectedValueOnce(lost).mockResolvedValueOnce({ booked: true })
    .mockRejectedValueOnce(lost).mockResolvedValueOnce({ booked: false });
  const first = open('modeSendCash');
  await first.send('5');
  await first.send('5');
  expect([published, first.box.errorMessage(), sendCash.mock.calls.length]).toEqual([[], 'przelewBezOdpowiedzi', 1]);

  balance = 0;
  TestBed.resetTestingModule();
  const second = open('modeSendCash');
  await second.send('5');
  expect([published, sendCash.mock.calls.length]).toEqual([[5], 1]);

  balance = 5;
  await second.send('4');
  await second.send('4');
  const tokens = sendCash.mock.calls.map(([, , token]) => token);
  expect([published, tokens.length, new Set(tokens).size]).toEqual([[5, 4], 3, 3]);
});

test('money that arrived unnoticed stops another amount', async () => {
  const lost = new ApiError(0, '/wallet/send-cash/2');
  sendCash.mockRejectedValueOnce(lost);
  transferOutcome.mockRejectedValueOnce(lost).mockResolvedValueOnce({ booked: true });
  const { box, send } = open('modeSendCash');
  await send('5');
  await send('3');
  expect([published, box.errorMessage(), sendCash.mock.calls.length]).toEqual([[], 'wczesniejszyPrzelewDotarl $5', 1]);
});

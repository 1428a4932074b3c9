/*
 * Runs the real `Transfers` against a small backend made of variables: `moved` holds what has
 * arrived, `voided` what can't arrive any more. `open` builds an app on top of them, and calling
 * it again stands for a restart or another tab, since the variables and `localStorage` outlive it.
 * `send` posts through `answer`, which can lose a request before its work is done or the answer
 * after it. Expected texts are dictionary keys, because the translation stub gives back what it is
 * asked for.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { MessengerChannel } from '../../chat/shared/messenger-channel.service';
import type { Written } from '../../chat/shared/outgoing';
import { EventBus } from '../../core/events/event-bus';
import { ApiError, Refusal } from '../../core/requests/api.service';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { Network } from '../../platform/network';
import { Toasts } from '../../ui/toasts';
import { ApiTransaction } from './api-transaction';
import { ApiWallet } from './api-wallet';
import { Transfers } from './transfers.service';

const [BARTEK, EVA] = [2, 3];
/** What has arrived, by token, and the tokens that can't be used any more. */
let moved: Map<string, string>;
let voided: Set<string>;
/** Answers that get lost on their way back, and requests that don't get there. */
let lostAnswers: number;
let isOffline: boolean;
let told: string[];
/** What the others read of arrived money: to whom, and how much. */
let messages: unknown[];
/** The wallet's history. */
let lines: object[];

/** The app, or after another start the same app. */
function open(): Transfers {
  // New services start without `unsettled` and `told`: after a restart only what the device has
  // kept can tell of an unanswered transfer.
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiWallet, useValue: { transferOutcome: (token: string) => answer(() => {
        // Asking is what voids: a token that hasn't moved by now is refused in `send`, so a late
        // request can't move money already reported as not sent.
        if (!moved.has(token)) voided.add(token);
        return { booked: moved.has(token) };
      }) } },
      { provide: MessengerChannel, useValue: { send: ({ receiver, value }: Written) => messages.push([receiver, value]) } },
      { provide: KeyValueStore, useValue: { get: async () => 1 } },
      { provide: Network, useValue: { onConnect: () => () => undefined } },
      { provide: Toasts, useValue: { show: async (text: string) => void told.push(text) } },
      { provide: TranslateService, useValue: { instant: (text: string) => text } },
    ],
  });
  const transactions = TestBed.inject(ApiTransaction);
  // Pages of 20, counted from 1. Only `getAll` is replaced; `newest` stays the real one.
  vi.spyOn(transactions, 'getAll').mockImplementation(async (page = 1) => ({ transactions: lines.slice(20 * (page! - 1), 20 * page!) as never }));
  return TestBed.inject(Transfers);
}

/**
 * Offline throws before `work`, so nothing moves; a lost answer throws after it, so the money has
 * moved and the sender can't tell. Posts and questions use up the same count: 2 loses a post and
 * the question that follows it.
 */
async function answer<T>(work: () => T): Promise<T> {
  if (isOffline) throw new ApiError(0, '');
  const result = work();
  if (lostAnswers-- > 0) throw new ApiError(0, '');
  return result;
}

const send = (transfers: Transfers, receiver: number, value: number): Promise<string> =>
  transfers.send(receiver, value, token => answer(() => {
    if (voided.has(token)) throw new Refusal({ message: 'void' });
    moved.set(token, `$${value} to ${receiver}`);
  })).then(() => 'sent', error => error instanceof Refusal ? error.message : 'failed');

beforeEach(() => {
  localStorage.clear();
  [moved, voided, lostAnswers, isOffline, told, messages, lines] = [new Map(), new Set(), 0, false, [], [], []];
});

test('money whose answer got lost has moved once, whether she tries again at once or after a new start', async () => {
  lostAnswers = 1;
  expect(await send(open(), BARTEK, 5)).toBe('sent');
  lostAnswers = 2;
  const transfers = open();
  expect(await send(transfers, BARTEK, 1)).toBe('przelewBezOdpowiedzi');
  expect(await send(transfers, BARTEK, 1)).toBe('wczesniejszyPrzelewDotarl $1');
  lostAnswers = 2;
  await send(transfers, BARTEK, 3);
  expect(await send(open(), BARTEK, 3)).toBe('wczesniejszyPrzelewDotarl $3');
  expect([...moved.values()]).toEqual(['$5 to 2', '$1 to 2', '$3 to 2']);
});

test('nothing else goes out before she knows that the earlier money has arrived', async () => {
  lostAnswers = 2;
  const transfers = open();
  await send(transfers, BARTEK, 5);
  expect(await send(transfers, EVA, 3)).toBe('wczesniejszyPrzelewDotarl $5');
  expect(await send(transfers, EVA, 3)).toBe('sent');
  expect([...moved.values()]).toEqual(['$5 to 2', '$3 to 3']);
});

test('she taps again while the app is asking: the money that has arrived stays the only one', async () => {
  lostAnswers = 2;
  const transfers = open();
  await send(transfers, BARTEK, 5);
  transfers.start();
  // The tap looks up the $5 before its turn, so it is still refused after `start` has settled
  // them, instead of sending $5 again.
  expect(await send(transfers, BARTEK, 5)).toBe('wczesniejszyPrzelewDotarl $5');
  expect([told, moved.size, messages]).toEqual([['wczesniejszyPrzelewDotarl $5'], 1, [[BARTEK, 5]]]);
});

test('another tab finds out that it has arrived: the one that could not goes on knowing of it, and the receiver reads of it once', async () => {
  lostAnswers = 2;
  const transfers = open();
  const sent = vi.fn();
  TestBed.inject(EventBus).subscribe('wallet:money-sent', sent);
  await send(transfers, BARTEK, 5);
  open().start();
  await vi.waitFor(() => expect(told).toEqual(['wczesniejszyPrzelewDotarl $5']));
  // The device has dropped the transfer by now, but this instance still has it in `unsettled`. As
  // it isn't kept any more, the receiver counts as written to, and only the events are published
  // here.
  expect(await send(transfers, BARTEK, 5)).toBe('wczesniejszyPrzelewDotarl $5');
  expect([moved.size, messages, sent.mock.calls.length]).toEqual([1, [[BARTEK, 5]], 1]);
  expect(await send(transfers, BARTEK, 5)).toBe('sent');
});

test('what never got there can be sent anew, and is told of when the network is back', async () => {
  isOffline = true;
  const transfers = open();
  expect([await send(transfers, BARTEK, 5), await send(transfers, BARTEK, 5)]).toEqual(['przelewBezOdpowiedzi', 'przelewBezOdpowiedzi']);
  isOffline = false;
  transfers.start();
  await vi.waitFor(() => expect(told).toEqual(['nieWyslano - $5']));
  // The offline taps left one token, as the second stopped at the question about the first. That
  // one is voided; the new $5 go out under another.
  expect([await send(transfers, BARTEK, 5), moved.size, voided.size]).toEqual(['sent', 1, 1]);
});

test('where no server knows the token, the history says what became of it; what never turns up there can be sent anew', async () => {
  const gift = (id: number) => ({ id, value: -5, user: { id: BARTEK }, cash_receiver: { id: BARTEK } });
  lines = [gift(7)];
  const transfers = open();
  vi.spyOn(TestBed.inject(ApiWallet), 'transferOutcome').mockRejectedValue(new ApiError(404, ''));
  const lose = (arrives: boolean) => transfers.send(BARTEK, 5, async () => {
    // So many other lines may come before the app asks.
    if (arrives) lines.unshift(...Array.from({ length: 25 }, (_, index) => ({ ...gift(9 + index), value: -1 })), gift(8));
    throw new ApiError(0, '');
  }).then(() => 'sent', (error: Refusal) => error.message);

  expect(await lose(true)).toBe('sent');
  expect(await lose(false)).toBe('przelewBezOdpowiedzi');
  expect(await send(transfers, EVA, 3)).toBe('przelewBezOdpowiedzi');
  // Only `Date` is faked, so promises and timers run as usual. `sentAt` is now 150 seconds old,
  // long enough for a transfer missing from the history to be given up.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 150_000 });
  onTestFinished(() => void vi.useRealTimers());
  expect(await send(transfers, EVA, 3)).toBe('sent');
});

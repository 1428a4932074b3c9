import { TestBed } from '@angular/core/testing';
import { ApiError } from '../../core/requests/api.service';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { AppWindow } from '../../platform/app-window';
import { Checkout } from '../../platform/checkout';
import { Network } from '../../platform/network';
import { Toasts } from '../../ui/toasts';
import { ApiTransaction } from './api-transaction';
import { ApiWallet } from './api-wallet';
import { Credits } from './credits.service';

/** What becomes of the next words to the wallet, which credits each anew: "unheard" ones don't get there, of "unanswered" ones the answer is lost. */
let words: ('heard' | 'unheard' | 'unanswered')[];
/** The wallet's history, the newest first. */
let lines: { id: number; value: number }[];
/** What the wallet has heard of and doesn't show there yet. */
let pending: { status: string; amount: string }[];
let told: string[];
/** What the payment provider says of an order. */
let outcome: () => Promise<{ id: string; status: string }>;

const book = (value: number) => lines.unshift({ id: lines.length + 1, value });

/** The app, or after another start the same app. */
function open(): Credits {
  TestBed.resetTestingModule();
  const never = () => () => undefined;
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiWallet, useValue: {
        checkPaymentsInProgressOrErrored: async () => ({ data: pending }),
        addToWalletPayPal: async (value: number) => {
          const word = words.shift() ?? 'heard';
          if (word !== 'unheard') book(value);
          if (word !== 'heard') throw new ApiError(0, '');
        },
      } },
      { provide: Checkout, useValue: { outcome: () => outcome() } },
      { provide: KeyValueStore, useValue: { get: async () => 1 } },
      { provide: Network, useValue: { onConnect: never } },
      { provide: AppWindow, useValue: { onLeaveBackground: never } },
      { provide: Toasts, useValue: { show: async (text: string) => void told.push(text) } },
    ],
  });
  const transactions = TestBed.inject(ApiTransaction);
  vi.spyOn(transactions, 'getAll').mockImplementation(async (page = 1) => ({ transactions: lines.slice(20 * (page! - 1), 20 * page!) as never }));
  return TestBed.inject(Credits);
}

async function pay(credits: Credits, orderID: string, value = 10): Promise<void> {
  await credits.credit(await credits.expect(value, { orderID }, false), { id: orderID, status: 'COMPLETED' });
}

beforeEach(() => {
  localStorage.clear();
  [words, lines, pending, told] = [[], [], [], []];
  const turns = new Map<string, Promise<unknown>>();
  vi.stubGlobal('navigator', { locks: { request: (name: string, work: () => Promise<unknown>) => {
    const turn = (turns.get(name) ?? Promise.resolve()).then(work);
    turns.set(name, turn.catch(() => undefined));
    return turn;
  } } });
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const HOUR_MS = 3_600_000;

test.each([
  ['the first word gets lost', ['unheard']],
  ['the second one', ['heard', 'unheard']],
  ['both', ['unheard', 'unheard']],
  ['the first word, and the answer to the second', ['unheard', 'unanswered']],
  ['the first answer, and the second word', ['unanswered', 'unheard']],
  ['both answers', ['unanswered', 'unanswered']],
  ['a word, its answer when it is told again, and the second one', ['unheard', 'unheard', 'unanswered', 'unheard']],
] satisfies [string, typeof words][])('of two equal payments each is credited once, also hours later, when this gets lost: %s', async (_, lost) => {
  words = [...lost];
  for (let value = 1; value <= 20; value++) book(value);
  let credits = open();
  for (const order of ['a', 'b']) await pay(credits, order);
  for (let hours = 0; hours < 4; hours++) {
    // So many other lines may come before the app asks again.
    for (let value = 30; value <= 60; value++) book(value);
    credits = open();
    await credits.creditAll();
    vi.setSystemTime(Date.now() + HOUR_MS);
  }
  expect(lines.filter(({ value }) => value === 10)).toHaveLength(3);
  expect(told).toEqual(['doladowanieWykonane', 'doladowanieWykonane']);
  expect([credits.waiting(), credits.unanswered()]).toEqual([0, 0]);
});

test('a word that may still be on its way is not said again, nor one that the wallet is busy with', async () => {
  words = ['unheard'];
  const credits = open();
  await pay(credits, 'a');
  await credits.creditAll();
  expect([lines.length, credits.unanswered()]).toEqual([0, 10]);
  vi.setSystemTime(Date.now() + 130_000);
  pending = [{ status: 'processing', amount: '10.00' }];
  await credits.creditAll();
  expect(lines).toEqual([]);
  pending = [{ status: 'error', amount: '10.00' }];
  await credits.creditAll();
  expect([lines.length, credits.unanswered()]).toEqual([1, 0]);
});

test('an order that is approved once more, with another card, is credited once, though an earlier question finds its money first', async () => {
  const credits = open();
  const order = { orderID: 'a' };
  outcome = async () => ({ id: 'a', status: 'APPROVED' });
  expect(await credits.ask(await credits.expect(10, order, false))).toBe(false);
  const { promise, resolve } = Promise.withResolvers<{ id: string; status: string }>();
  const question = vi.fn(() => promise);
  outcome = question;
  const asking = credits.creditAll();
  await vi.waitFor(() => expect(question).toHaveBeenCalled());
  const again = credits.expect(10, order, false);
  const capture = { id: 'a', status: 'COMPLETED' };
  resolve(capture);
  await asking;
  expect(await credits.credit(await again, capture)).toBe(true);
  // With the next return to the app
  await credits.creditAll();
  expect(lines).toHaveLength(1);
});

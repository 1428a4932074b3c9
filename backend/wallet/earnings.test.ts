/*
 * Checks what people earn by comparing several views of the same money, all read through the
 * routes that the app calls. Each test opens a town of its own at a fixed moment, signs people in
 * with town.as and makes paid calls with town.control. The replies hold dollars, so amounts are
 * turned back into whole cents before they are added up. Time stands still unless a test moves it,
 * which decides the month that a payment falls in.
 */
import type { EarningsMonth } from '../../contract/replies.ts';
import { openTown, type TestTown } from '../testing.ts';

let town: TestTown;
beforeEach(async () => {
  // Only Date is faked, so real timers go on working for the asynchronous parts. The clock is set
  // before the town opens, because the ledger dates its first movements back from Date.now().
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-09T12:00:00Z') });
  town = await openTown();
});
afterEach(async () => {
  vi.useRealTimers();
  await town.close();
});

/**
 * Rounding is needed since 100 * 0.29 gives 28.999999999999996.
 */
const cents = (dollars: number): number => Math.round(100 * dollars);
const sumOf = (all: number[]): number => all.reduce((sum, each) => sum + each, 0);

test('Bartek\'s weeks add up to his months, these to all he was ever paid, and the parts of each week to the week', async () => {
  const [ola, bartek] = [await town.as('ola'), await town.as('bartek')];
  // Half past eleven on the last evening of February in London is March in Warsaw.
  vi.setSystemTime(new Date('2027-02-28T23:30:00Z'));
  // Three calls of 33 cents: two fall in February for Bartek and make its 66, the third makes the
  // 33 in March.
  town.control.paidCalls('ola', 'bartek', 3, 33);
  vi.setSystemTime(new Date('2027-03-09T12:00:00Z'));
  await ola('POST', '/wallet/send-cash/2', { value: 1.11 });
  const { transactions: lines } = await ola('GET', '/transaction-history/latest/all');
  // The second line from the end is one of the February calls. Its tip is paid on 9 March but
  // counts on the day of the call, hence the 200 in February, while the gift of 111 counts in
  // March.
  await ola('POST', `/transaction-history/latest/tip/${lines.at(-2).id}`, { tip: 2 });

  const months: EarningsMonth[] = (await bartek('GET', '/my-account/page/ranking')).months_years_response;
  const sums: Record<string, number> = {};
  for (const { year, month } of months) {
    const { chart, transactions } = await bartek('GET', `/ranking/transactions/${year}/${month}`);
    const weeks = await Promise.all(chart.weeks.map(({ label }: { label: string }) => bartek('GET', `/ranking/summary/${year}/${month}/${label}`)));
    const parts = weeks.map(week => sumOf([
      week.sum_drovante_video, week.sum_drovante_person, week.sum_tip, week.sum_send_cash, week.sum_affiliate].map(cents)) - cents(week.sum_provision));
    expect(parts).toEqual(chart.weeks.map(({ value }: { value: number }) => cents(value)));
    expect(sumOf(parts)).toBe(cents(chart.sum));
    // Money that leaves has a negative value in the history, so this drops his payout. A tip has
    // no line of its own but stands in that of its call, so both are added below.
    const incoming = transactions.filter(({ value }: { value: number }) => value > 0);
    expect(sumOf(incoming.map(({ value, tip }: { value: number; tip: number | null }) => cents(value) + cents(tip ?? 0)))).toBe(cents(chart.sum));
    sums[`${year}-${month}`] = cents(chart.sum);
  }
  // Two of the three calls were still in February where he lives.
  expect(sums).toEqual({ '2026-11': 2600, '2026-12': 0, '2027-01': 4000, '2027-02': 66 + 200, '2027-03': 820 + 100 + 33 + 111 });
});

test('A history that grows while it is read page by page has neither gaps nor lines without an id of their own', async () => {
  const ola = await town.as('ola');
  town.control.paidCalls('ola', 'bartek', 44);
  const read = async (page: number): Promise<number[]> =>
    (await ola('GET', `/transaction-history/latest/all?page=${page}`)).transactions.map(({ id }: { id: number }) => id);
  const first = await read(1);
  town.control.paidCalls('ola', 'bartek', 1);
  // The new call pushes the last line of page 1 onto page 2, where it is read twice and the Set
  // drops the repeat. The 45 are 44 calls and the top-up; a skipped line, or two lines that share
  // an id, would make it fewer.
  const all = new Set([...first, ...await read(2), ...await read(3), ...await read(4)]);
  // Her first top-up is the last line. The new call is on page 1, which was read before.
  expect(all.size).toBe(45);
});

test('Promo coins come for what Ola does from now on, too, and for each connection that Bartek is paid for', async () => {
  const [ola, bartek] = [await town.as('ola'), await town.as('bartek')];
  const coins = async (who: typeof ola) => {
    const { promo_coins, sum_promo_coins, was_read } = (await who('GET', '/my-account/page/ranking')).promo_coin_response;
    return [promo_coins[0].promo_coin_object.title, sum_promo_coins, was_read];
  };
  const [, before] = await coins(bartek);
  expect(await coins(ola)).toEqual(['Welcome to Drovo', 5, true]);
  // The faked clock does not run by itself, so without this step the new coins would have the same
  // time as what came before.
  vi.setSystemTime(new Date('2027-03-09T12:00:10Z'));
  town.backend.town.byNick('ola')!.verified = true;
  town.control.paidCalls('ola', 'bartek', 1, 30);
  expect(await coins(ola)).toEqual(['Your profile is verified', 20, false]);
  expect(await coins(bartek)).toEqual(['Drovo Video', before + 2, false]);
  await bartek('POST', '/user/promo-coin/read');
  expect(await coins(bartek)).toEqual(['Drovo Video', before + 2, true]);
});

test('Bartek names Ola\'s code: he gets five promotional dollars, and she a hundredth of what he earns from then on', async () => {
  const [ola, bartek] = [await town.as('ola'), await town.as('bartek')];
  const balance = async () => (await bartek('GET', '/wallet/')).wallet;
  const { value, value_promo } = await balance();
  // Naming the same code twice must bring the bonus once, so the balance below grows by 5 and not
  // by 10.
  for (let times = 0; times < 2; times++) await bartek('PUT', '/user/profile/', { afiliate: 'Ola' });
  expect(await balance()).toEqual({ value, value_promo: value_promo + 5 });
  expect(await bartek('GET', '/wallet/')).toMatchObject({ show_bonus_5: true, affiliate_counter: 0 });

  const cash = async () => (await ola('GET', '/wallet/')).affiliate_cash;
  const earned: number[] = [];
  for (const call of [1, 2, 3, 4]) {
    // Calls of 11, 12, 13 and 14 cents make 50, of which a hundredth is less than a cent. The last
    // call brings the sum to 300 and the share to 3 cents; taken call by call and rounded down, it
    // would be 2.
    town.control.paidCalls('zoe', 'bartek', 1, 10 + call);
    earned.push(await cash());
  }
  town.control.paidCalls('ola', 'bartek', 1, 250);
  expect([...earned, await cash()]).toEqual([0, 0, 0, 0, 0.03]);
});

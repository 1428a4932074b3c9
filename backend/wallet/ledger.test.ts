/*
 * Checks the rules of money at two levels. The first tests call toCents and a bare Ledger
 * directly, where every cent can be followed by hand. The last one goes through the routes of an
 * open town, to see that tips sent together, by the wrong person or to somebody who has left don't
 * move money.
 */
import { book } from '../connections/paid-connections.ts';
import { openTown } from '../testing.ts';
import { Ledger, toCents } from './ledger.ts';

const [OLA, BARTEK] = [1, 2];

test('Only amounts of whole cents above nothing count as money', () => {
  // The sum 0.1 + 0.2 is a hair above 0.3 and passes within the tolerance, while 1.005 is half a
  // cent off and doesn't.
  const cases: [unknown, number | null][] = [
    [5, 500], [0.1 + 0.2, 30], [4.35, 435], ['10.00', 1000], [1.005, null], [0.001, null], [0, null], [-5, null], [NaN, null],
    [Infinity, null], ['5 dollars', null], ['1e3', null], [null, null], [[5], null],
  ];
  expect(cases.map(([dollars]) => [dollars, toCents(dollars)])).toEqual(cases);
});

test('A wallet spends its promotional money first and never falls below nothing; only work makes that money real', () => {
  const ledger = new Ledger();
  ledger.credit(OLA, 80, 'top-up');
  ledger.credit(OLA, 20, 'promo-code', { promo: true });
  // She has 100 cents to spend, but only the 80 real ones can be paid out.
  expect(() => ledger.pay(OLA, null, 81, 'payout')).toThrow();
  expect(() => ledger.pay(OLA, BARTEK, 101, 'gift')).toThrow();

  ledger.pay(OLA, BARTEK, 12, 'payment-video');
  ledger.pay(OLA, BARTEK, 5, 'tip');
  // The call took 12 of the 20 promotional cents and the tip 5, so this gift takes the last 3 and
  // 13 real ones: 80 - 13 = 67. Bartek's real money is 12 from the call and 13 from here; the 5
  // and the 3 stay promotional.
  ledger.pay(OLA, BARTEK, 16, 'gift');
  expect(ledger.balance(OLA)).toEqual({ main: 67, promo: 0, spendable: 67 });
  expect(ledger.balance(BARTEK)).toEqual({ main: 25, promo: 8, spendable: 33 });
  expect(ledger.promoDays(BARTEK)).toBe(30);
  expect(() => ledger.pay(BARTEK, null, 26, 'payout')).toThrow();

  // A hundred dimes are ten dollars to the cent.
  ledger.credit(OLA, 1000 - 67, 'top-up');
  for (let dime = 0; dime < 100; dime++) ledger.pay(OLA, BARTEK, 10, 'gift');
  expect(ledger.wallet(OLA)).toEqual({ value: 0, value_promo: 0 });
  expect(ledger.wallet(BARTEK)).toEqual({ value: 10.25, value_promo: 0.08 });
  expect(() => ledger.pay(OLA, BARTEK, 1, 'gift')).toThrow();
});

test('Zoe taps on a tip five times at once and pays it once', async () => {
  const town = await openTown();
  const [zoe, bartek] = [await town.as('zoe'), await town.as('bartek')];
  const { wallet: before } = await bartek('GET', '/wallet/');
  const { transaction } = await zoe('GET', '/transaction-history/latest');
  // Five tips would cost 75 cents and she has a dollar, so it isn't a lack of money that stops the
  // other four.
  const replies = await Promise.all(Array.from({ length: 5 }, () => zoe('POST', `/transaction-history/latest/tip/${transaction.id}`, { tip: 0.15 })));
  expect(replies.filter(({ status }) => status === 'ok')).toHaveLength(1);
  expect((await zoe('GET', '/wallet/')).wallet).toEqual({ value: 0.8, value_promo: 0.05 });
  expect((await bartek('GET', '/wallet/')).wallet).toEqual({ ...before, value_promo: 0.15 });
  // Nobody tips with somebody else's connection.
  expect((await bartek('POST', `/transaction-history/latest/tip/${transaction.id}`, { tip: 1 })).status).toBe('error');
  // Nor does money go to somebody who has left.
  const call = { type: 'payment-video', client: town.backend.town.byNick('zoe')!.id, drovante: town.backend.town.byNick('bartek')!.id } as const;
  // A fresh connection without a tip, so that the refusal below cannot come from an earlier tip.
  const { id } = book(town.backend, { ...call, cents: 10, hourlyPrice: 36, seconds: 70 });
  town.backend.town.remove(town.backend.town.byNick('bartek')!);
  expect((await zoe('POST', `/transaction-history/latest/tip/${id}`, { tip: 0.15 })).status).toBe('error');
  await town.close();
});

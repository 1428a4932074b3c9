/*
 * These tests run requests against a test town and look at the replies, to hold the rules of the
 * PIN: its form, its lock, and what it guards. People are functions bound to one session, so a
 * second device of the same user is simply a second call of town.as. One town serves the whole run
 * and is reset before each test, which is why every test sets its own PIN. Within a test the order
 * of requests matters, since wrong tries, open sessions and payouts build on one another.
 */
import { openTown, type TestTown } from '../testing.ts';
import { DEMO_PASSWORD } from '../town/seeds.ts';

let town: TestTown;
beforeAll(async () => {
  town = await openTown();
});
beforeEach(() => town.control.reset());
afterAll(() => town.close());

/**
 * The body of a new PIN needs it twice; the case 1234 with 4321 is written out because there the
 * two must differ.
 */
const twice = (pin: string) => ({ pin, replayPin: pin });

test('Three wrong tries lock a PIN for an hour, for guesses by any way, and the password opens it', async () => {
  const bartek = await town.as('bartek');
  const check = async (pin: string): Promise<string> => (await bartek('POST', '/user/pin/check', { pin })).status;
  // Three digits, five digits, letters, and a repeat that differs: each is refused before anything
  // is stored, so the PIN still doesn't exist afterwards.
  for (const entry of [twice('123'), twice('12345'), twice('abcd'), { pin: '1234', replayPin: '4321' }]) {
    expect((await bartek('POST', '/user/pin/', entry)).status).toBe('error');
  }
  expect((await bartek('GET', '/user/pin/')).exists).toBe(false);
  expect(await check('')).toBe('error');

  // The answer got lost, and the app asks again.
  for (let times = 0; times < 2; times++) expect((await bartek('POST', '/user/pin/', twice('1234'))).status).toBe('ok');
  // The elements are awaited from left to right: a miss, a hit, two more misses. The 0003 sent
  // next as a first PIN goes through the same check and is one more miss, so after it even the
  // right 1234 is refused.
  expect([await check('0000'), await check('1234'), await check('0001'), await check('0002')]).toEqual(['error', 'ok', 'error', 'error']);
  expect((await bartek('POST', '/user/pin/', twice('0003'))).status).toBe('error');
  expect(await check('1234')).toBe('error');

  const change = async (password: string) => (await bartek('POST', '/user/pin/change', { password, ...twice('5678') })).status;
  // A wrong password leaves the old PIN and its lock. The right one stores 5678 and forgets the
  // tries, so the next line gets real answers again instead of the lock.
  expect([await change('guess'), await change(DEMO_PASSWORD)]).toEqual(['error', 'ok']);
  expect([await check('1234'), await check('5678')]).toEqual(['error', 'ok']);
});

test('Where Bartek\'s money goes is changed only after his PIN, on the device that gave it, and a payout leaves once', async () => {
  // Both are Bartek, but with a token each. A PIN opens only the token it came with.
  const [phone, stolen] = [await town.as('bartek'), await town.as('bartek', 'another phone')];
  const saveEmail = async (who: typeof phone, email_paypal: string) => (await who('PUT', '/user/profile/', { email_paypal })).status;
  const order = async (value: number, token: string) => (await phone('POST', '/wallet/withdraw', { value, method: 'paypal', token })).status;
  town.control.balance('bartek', 120, 20);
  expect(await saveEmail(phone, 'bartek@example.org')).toBe('error');
  await phone('POST', '/user/pin/', twice('1234'));
  // The phone has just set the PIN, the other device has not given it. Both attempts to save an
  // address have been refused so far, so the order is made with none saved.
  expect([await saveEmail(stolen, 'thief@example.org'), await order(50, 'a')]).toEqual(['error', 'validation']);
  expect(await saveEmail(phone, 'bartek@example.org')).toBe('ok');

  // 49.99 is just too little and 120.01 just over the balance of 120. The second order with token
  // d repeats the answer of the first, so 120 - 50 = 70 is left, not 20.
  expect([await order(49.99, 'b'), await order(120.01, 'c'), await order(50, 'd'), await order(50, 'd')]).toEqual(['validation', 'validation', 'ok', 'ok']);
  expect((await phone('GET', '/wallet/')).wallet).toEqual({ value: 70, value_promo: 20 });
  const [latest] = (await phone('GET', '/transaction-history/latest/all')).transactions;
  expect(latest).toMatchObject({ value: -50, payout_status: 'ordered', original_value: 50 });
});

test('An unlocked phone is not enough to get at the PIN by another e-mail or a first password', async () => {
  const bartek = await town.as('bartek');
  const email = async (address: string) => (await bartek('POST', '/change-email/', { email: address })).status;
  expect(await email('bartek@example.org')).toBe('ok');
  // Set on the tablet, so that the session under test has a PIN to respect but hasn't given it.
  await (await town.as('bartek', 'tablet'))('POST', '/user/pin/', twice('1234'));
  // Saving the address that is already there changes nothing and needs no PIN.
  expect([await email('thief@example.org'), await email('bartek@example.org')]).toEqual(['error', 'ok']);
  await bartek('POST', '/user/pin/check', { pin: '1234' });
  expect(await email('bartek@example.com')).toBe('ok');

  const consent = () => town.stranger('POST', '/social/google', { name: 'Jan Kos', email: 'jan@google.test' });
  const enter = async () => town.asToken((await town.stranger('POST', '/register/social/', { ...await consent(), application_language: 'en' })).token);
  // It reads jan when it is called, so after jan is assigned again the same function speaks for
  // the new session.
  const firstPassword = async (proof = {}) => {
    const { status, error } = await jan('POST', '/change-password/', { current: '', new: 'jans-own', replayNew: 'jans-own', ...proof });
    return error ?? status;
  };
  let jan = await enter();
  const proof = await consent();
  // With no PIN yet, a first password needs a fresh consent, and one sent with another userId
  // doesn't count.
  expect([await firstPassword(), await firstPassword({ ...proof, userId: '1' })]).toEqual(['proof', 'proof']);
  await jan('POST', '/user/pin/', twice('1234'));
  // Entering again gives a token that hasn't given the PIN. The refusal is now about the PIN, and
  // the consent is accepted in its place.
  jan = await enter();
  expect([await firstPassword(), await firstPassword(proof)]).toEqual(['pin', 'ok']);
});

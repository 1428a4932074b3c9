/*
 * These tests follow money through the wallet by requests alone: top-ups, gifts between users and
 * promotional codes, with the balance read back afterwards. Each one repeats a request or
 * stretches an amount by a cent, to show that money moves once and that limits hold exactly. The
 * town is shared and reset before each test, so the balances expected below start from its seeds.
 * Tokens are chosen by hand: the same token means the same request sent again, a new one means a
 * new wish.
 */
import { TEST_CARDS } from '../../contract/words.ts';
import { openTown, type TestTown } from '../testing.ts';

let town: TestTown;
beforeAll(async () => {
  town = await openTown();
});
beforeEach(() => town.control.reset());
afterAll(() => town.close());

/**
 * Pays at the checkout as somebody not signed in and gives back the id of the payment; nobody's
 * wallet has it yet.
 */
const draw = async (value: number): Promise<string> => (await town.stranger('POST', '/checkout', { value, card: TEST_CARDS.accepted })).id;
const idOf = (nick: string): number => town.backend.town.byNick(nick)!.id;

test('A payment is credited once, to one user, with the amount that was drawn', async () => {
  const [ola, zoe] = [await town.as('ola'), await town.as('zoe')];
  const paymentId = await draw(10);
  // Three requests at once, each claiming 1000 for a payment of 10. All are answered ok, yet only
  // the 10 drawn is credited, and once.
  const replies = await Promise.all([1, 2, 3].map(() => ola('POST', '/wallet/add', { value: 1000, paymentId })));
  expect(replies.map(({ status }) => status)).toEqual(['ok', 'ok', 'ok']);
  expect((await zoe('POST', '/wallet/add', { value: 10, paymentId })).status).toBe('error');
  const declined = await town.stranger('POST', '/checkout', { value: 10, card: TEST_CARDS.declined });
  for (const id of ['made up', declined.id]) expect((await ola('POST', '/wallet/add', { value: 10, paymentId: id })).status).toBe('error');
  // Ola had 20, so 30 is one credit of 10. Zoe's 0.8 is untouched by her refused attempt.
  expect((await ola('GET', '/wallet/')).wallet.value).toBe(30);
  expect((await zoe('GET', '/wallet/')).wallet.value).toBe(0.8);
});

test('Nobody adds more than $100 or more than three times a day', async () => {
  const [ola, zoe] = [await town.as('ola'), await town.as('zoe')];
  // Only asks; nothing is credited by it.
  const may = async (who: typeof ola, amount: number): Promise<boolean> => (await who('POST', '/wallet/validate/add-cash', { amount })).status === 'ok';
  const add = async (who: typeof ola, value: number) => who('POST', '/wallet/add', { value, paymentId: await draw(value) });
  expect([await may(ola, 100), await may(ola, 100.01)]).toEqual([true, false]);
  await add(ola, 60);
  // The 60 added counts towards the day: 60 + 40 is exactly the 100 allowed, a cent more is not.
  expect([await may(ola, 40), await may(ola, 40.01)]).toEqual([true, false]);
  // Three times 5 is far below 100, so the refusal that follows comes from the number of top-ups
  // alone.
  for (let times = 0; times < 3; times++) {
    expect(await may(zoe, 5)).toBe(true);
    await add(zoe, 5);
  }
  expect(await may(zoe, 5)).toBe(false);
});

test('Ola sends money to Bartek: it moves once, and both see it in their conversation once she has told him', async () => {
  const [ola, bartek] = [await town.as('ola'), await town.as('bartek')];
  const balances = async () => [await ola('GET', '/wallet/'), await bartek('GET', '/wallet/')].map(({ wallet }) => wallet.value);
  const before = await balances();
  const path = `/wallet/send-cash/${idOf('bartek')}`;

  // The answer got lost and the app asks again.
  for (let times = 0; times < 2; times++) expect((await ola('POST', path, { value: 5, token: 'a' })).status).toBe('ok');
  // One gift of 5 has left her 15, so 15.01 is too much; 0.05 is below the least gift. Each value
  // has its own token, or the remembered answer to a would come back instead of a refusal.
  for (const value of [15.01, 0.05, -5, 'all']) expect((await ola('POST', path, { value, token: `b${value}` })).status).toBe('error');
  expect((await ola('POST', `/wallet/send-cash/${idOf('ola')}`, { value: 1 })).status).toBe('error');

  // Compared as differences in whole cents, since dollars as floating-point numbers needn't
  // subtract exactly.
  expect((await balances()).map((value, index) => Math.round(100 * (value - before[index]!)))).toEqual([-500, 500]);
  // Sending the money puts nothing into the conversation; this message does.
  await ola('POST', `/chat/message/${idOf('bartek')}`, { type: 'send-cash', value: 5 });
  const { chats } = await bartek('POST', `/sync/chat/${idOf('ola')}/0`);
  expect(chats).toMatchObject([{ type: 'send-cash', value: 5, sender: idOf('ola') }]);
});

test('Ola asks what became of money whose answer got lost: what has not moved by then never will', async () => {
  const [ola, zoe] = [await town.as('ola'), await town.as('zoe')];
  const send = (token: string) => ola('POST', `/wallet/send-cash/${idOf('bartek')}`, { value: 5, token });
  const outcome = async (who: typeof ola, token: string) => (await who('POST', '/wallet/transfer/outcome', { token })).booked;
  await send('moved');
  // Somebody else's question says nothing about hers, and voids nothing of hers.
  expect([await outcome(zoe, 'moved'), await outcome(zoe, 'late'), await outcome(ola, 'moved')]).toEqual([false, false, true]);
  expect((await send('late')).status).toBe('ok');
  // Asking first makes the token void, so the request that comes after it is refused and the
  // outcome stays false.
  expect([await outcome(ola, 'too late'), (await send('too late')).status, await outcome(ola, 'too late')]).toEqual([false, 'error', false]);
  // Of her 20, moved and late have taken 5 each.
  expect((await ola('GET', '/wallet/')).wallet.value).toBe(10);
});

test('A promotional code counts once for each user, and cannot be guessed', async () => {
  const zoe = await town.as('zoe');
  const redeem = (code: string, token?: string) => zoe('POST', '/promo-code/', { code, token });
  // Both replies carry the 5, but the second is the remembered first one.
  for (let times = 0; times < 2; times++) expect(await redeem('5005005005', 'a')).toMatchObject({ status: 'ok', value: 5 }); // the first answer got lost
  // A new token really redeems again and meets the used code.
  expect((await redeem('5005005005', 'b')).status).toBe('error');
  // 0.2 was there before, and 5 came once.
  expect((await zoe('GET', '/wallet/')).wallet.value_promo).toBe(5.2);
  // Ten wrong codes use up the guesses, so next even a valid code that she has not used is
  // refused.
  for (let times = 0; times < 10; times++) await redeem(`123456789${times}`);
  expect((await redeem('1001001001')).status).toBe('error');
});

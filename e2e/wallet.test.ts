// Money comes in, exactly once, and goes to others.
import type { Page } from '@playwright/test';
import { TEST_CARDS } from '../contract/words.ts';
import { expect, expectGone, test } from './support/test.ts';

/** From the start page to the sheet that adds credit. */
async function openAddCash(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Wallet' }).click();
  await expect(page.getByText('$20.00')).toBeVisible();
  await page.getByRole('button', { name: 'Add credit' }).click();
}

async function pay(page: Page, amount: string): Promise<void> {
  await page.getByRole('button', { name: 'Debit/credit Card' }).click();
  await page.frameLocator('iframe[title="Checkout"]').getByRole('button', { name: `Pay ${amount}` }).click();
}

/** The backend does its work, but the page never hears of it. */
const loseAnswer = (page: Page, path: string) => page.route(path, async (route) => {
  await route.fetch();
  await route.abort();
});

test('Ola adds ten dollars, once, after a card that is declined, though two answers get lost', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/);
  servers.control.additions(false);
  const ola = await person('ola');
  const told: string[] = [];
  ola.on('request', (request) => void (request.method() === 'POST' && request.url().endsWith('/wallet/add') && told.push(request.postData()!)));
  await openAddCash(ola);
  await ola.getByRole('button', { name: '$ 10' }).click();
  // No answer is a no, and one without a word a yes.
  await ola.route('**/validate/add-cash', (route) => route.fulfill({ body: '' }), { times: 1 });
  await ola.getByRole('button', { name: 'Debit/credit Card' }).click();
  await expect(ola.locator('do-add-cash').getByRole('alert')).toContainText('Security limit!');
  await ola.route('**/validate/add-cash', (route) => route.fulfill({ body: '{}' }), { times: 1 });
  await ola.getByRole('button', { name: 'Debit/credit Card' }).click();
  const checkout = ola.frameLocator('iframe[title="Checkout"]');
  await checkout.getByRole('radio', { name: /declined/ }).check();
  await checkout.getByRole('button', { name: 'Pay $10.00' }).click();
  await expect(checkout.getByRole('alert')).toHaveText('The card was declined. Choose another one.');
  await expect(ola.getByText('There is a problem with adding credit to your account.')).toBeVisible();

  await loseAnswer(ola, '**/checkout');
  await loseAnswer(ola, '**/wallet/add');
  await checkout.getByRole('radio', { name: /accepted/ }).check();
  await checkout.getByRole('button', { name: 'Pay $10.00' }).click();
  await expect(ola.getByText('Credit has been added to your account.')).toBeVisible();
  await expect(ola.locator('add-cash-sheet')).toHaveCount(0);
  await expect(ola.getByText('$30.00')).toBeVisible();
  expect(told).toHaveLength(1);
});

test('a payment is not lost when its credit fails, nor when the app is closed then; one without a network is not taken for paid', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/500/);
  const ola = await person('ola');
  await openAddCash(ola);
  servers.control.fail('/wallet/add');
  await ola.getByRole('button', { name: '$ 10' }).click();
  await pay(ola, '$10.00');
  const waiting = ola.locator('do-add-cash').getByText('We have your payment. The credit will be added in a moment.');
  await expect(waiting).toBeVisible();
  await expect(ola.getByRole('button', { name: 'Debit/credit Card' })).toBeEnabled();
  await expect(ola.getByText('Credit has been added to your account.')).toBeVisible();
  await expect(ola.getByText('$30.00')).toBeVisible();

  await ola.getByRole('button', { name: 'Add credit' }).click();
  servers.control.fail('/wallet/add');
  await ola.getByRole('textbox', { name: 'any' }).fill('5,5');
  await pay(ola, '$5.50');
  await expect(waiting).toBeVisible();
  await ola.reload();
  await expect(ola.getByText('Credit has been added to your account.')).toBeVisible();
  await expect(ola.getByText('$35.50')).toBeVisible();

  await ola.getByRole('button', { name: 'Add credit' }).click();
  await ola.getByRole('button', { name: '$ 10' }).click();
  await ola.getByRole('button', { name: 'Debit/credit Card' }).click();
  const button = ola.frameLocator('iframe[title="Checkout"]').getByRole('button', { name: 'Pay $10.00' });
  await button.waitFor();
  await ola.context().setOffline(true);
  await button.click();
  await expect(ola.locator('do-add-cash').getByText("We're still checking whether your money has arrived.")).toBeVisible();
  await expect(waiting).toHaveCount(0);
  await ola.context().setOffline(false);
  await expect(ola.getByText('There is a problem with adding credit to your account.')).toBeVisible();
});

test('money that is drawn while the app is closed arrives after its next start, once', async ({ person, servers }) => {
  servers.control.additions(false);
  const ola = await person('ola');
  await openAddCash(ola);
  await ola.getByRole('button', { name: '$ 10' }).click();
  await ola.getByRole('button', { name: 'Debit/credit Card' }).click();
  const button = ola.frameLocator('iframe[title="Checkout"]').getByRole('button', { name: 'Pay $10.00' });
  await button.waitFor();
  servers.control.delay('/checkout', 1_000);
  const paying = ola.waitForRequest((request) => request.method() === 'POST' && request.url().endsWith('/checkout'));
  await button.click();
  await paying;
  await ola.waitForTimeout(300);
  await ola.reload();
  await expect(ola.getByText('$30.00')).toBeVisible({ timeout: 15_000 });
});

/**
 * Stands in the page for the script of the payment provider: a window in which the payer agrees or gives up, and the provider's own
 * books, `drawn`. Like it, it draws an order's money once, asks for another card by itself when one is declined, and then leaves
 * the app without an answer, as it does after what it reports as an error.
 */
function provider(checkout: string, card: string): void {
  type Callback = (...told: unknown[]) => void;
  const books = { orders: 0, drawn: [] as string[], card, losesAnswers: false };
  const never = new Promise<never>(() => {});
  const Buttons = ({ createOrder, onApprove, onCancel, onError }: Record<string, Callback>) => {
    const button = document.createElement('button');
    button.textContent = 'Provider';
    const ask = (orderID: string) => {
      const window = document.body.appendChild(document.createElement('div'));
      window.style.cssText = 'position: fixed; inset: 0; z-index: 2147483647; background: #fff';
      const offer = (text: string, choose: () => void) => {
        const choice = window.appendChild(document.createElement('button'));
        choice.textContent = text;
        choice.onclick = () => {
          window.remove();
          choose();
        };
      };
      offer('Agree', () => onApprove!({ orderID }, { order: { capture: () => capture(orderID), get: () => get(orderID) } }));
      offer('Give up', () => onCancel?.({ orderID }, {}));
    };
    const look = async (id: string) => {
      if (books.losesAnswers || !button.isConnected) throw new Error('offline, or taken away');
      return { id, status: books.drawn.includes(id) ? 'COMPLETED' : 'APPROVED' };
    };
    // It looks at an order anew only after it was told to draw its money.
    const looks = new Map<string, ReturnType<typeof look>>();
    const get = (id: string) => looks.get(id) ?? looks.set(id, look(id)).get(id)!;
    const capture = async (order: string) => {
      await new Promise((end) => setTimeout(end, 2_000));
      looks.delete(order);
      if (books.losesAnswers && books.drawn.includes(order)) throw new Error('offline');
      if (books.drawn.includes(order)) {
        onError!(new Error('ORDER_ALREADY_CAPTURED'));
        return never;
      }
      const reply = await fetch(checkout, { method: 'POST', body: JSON.stringify({ order, value: '10.00', card: books.card }) });
      const answer = await reply.json();
      if (answer.status === 'DECLINED') {
        ask(order);
        return never;
      }
      books.drawn.push(order);
      if (books.losesAnswers) throw new Error('offline');
      return answer;
    };
    return {
      render: async (host: HTMLElement) => {
        button.onclick = async () => ask((await createOrder!({}, { order: { create: async () => `order ${++books.orders}` } })) as never);
        host.append(button);
      },
      close: async () => button.remove(),
    };
  };
  Object.assign(globalThis, { paypal: { Buttons }, books });
}
declare const books: { drawn: string[]; card: string; losesAnswers: boolean };

/** Ola is about to pay ten dollars through the provider's own buttons. */
async function openProvider(person: (nick: string, options: object) => Promise<Page>, ports: { rest: number }, card: string): Promise<Page> {
  const ola = await person('ola', { phone: { system: 'android', environment: { paypalClientId: 'app' } } });
  const script = `(${provider})('http://127.0.0.1:${ports.rest}/checkout', '${card}')`;
  await ola.context().route('https://www.paypal.com/**', (route) => route.fulfill({ contentType: 'text/javascript', body: script }));
  await openAddCash(ola);
  await ola.getByRole('button', { name: '$ 10' }).click();
  await ola.getByRole('button', { name: 'Debit/credit Card' }).click();
  await ola.getByRole('button', { name: 'Provider' }).click();
  return ola;
}

test('a second tab that opens while the provider draws the money leaves the payment to the first', async ({ person, servers }) => {
  const ola = await openProvider(person, servers.ports, TEST_CARDS.accepted);
  await ola.getByRole('button', { name: 'Agree' }).click();
  const other = await ola.context().newPage();
  await other.goto('/wallet');
  await expect(ola.getByText('$30.00')).toBeVisible();
  await expect(other.getByText('There is a problem with adding credit to your account.')).toHaveCount(0);
});

test("behind a declined card, for which the provider asks for another one, Ola can give up or pay, once", async ({ person, servers }) => {
  servers.control.additions(false);
  const ola = await openProvider(person, servers.ports, TEST_CARDS.declined);
  await ola.getByRole('button', { name: 'Agree' }).click();
  await ola.getByRole('button', { name: 'Give up' }).click();
  await expect(ola.getByText('There is a problem with adding credit to your account.')).toBeVisible();
  await ola.getByRole('button', { name: 'Provider' }).click();
  await ola.getByRole('button', { name: 'Agree' }).click();
  await ola.getByRole('button', { name: 'Give up' }).waitFor();
  await ola.evaluate((card) => void (books.card = card), TEST_CARDS.accepted);
  await ola.getByRole('button', { name: 'Agree' }).click();
  await expect(ola.getByText('$30.00')).toBeVisible();
  await expectGone(ola.locator('add-cash-sheet'));
  expect(await ola.evaluate(() => books.drawn)).toEqual(['order 2']);
});

test('the money of an order arrives though its answer got lost, and the network stays away for a while', async ({ person, servers }) => {
  servers.control.additions(false);
  const ola = await openProvider(person, servers.ports, TEST_CARDS.accepted);
  await ola.evaluate(() => void (books.losesAnswers = true));
  await ola.getByRole('button', { name: 'Agree' }).click();
  await expect.poll(() => ola.evaluate(() => books.drawn)).toEqual(['order 1']);
  await ola.waitForTimeout(6_000);
  await ola.evaluate(() => void (books.losesAnswers = false));
  await expect(ola.getByText('$30.00')).toBeVisible();
});

test('less than five dollars is refused without asking anybody', async ({ person, servers }) => {
  servers.control.additions(false);
  const ola = await person('ola');
  await openAddCash(ola);
  const asked: string[] = [];
  ola.on('request', (request) => void (/wallet|checkout/.test(request.url()) && asked.push(request.url())));
  const problem = ola.locator('do-add-cash').getByRole('alert');
  for (const amount of ['', '4.99']) {
    await ola.getByRole('textbox', { name: 'any' }).fill(amount);
    await expect(problem).toHaveCount(0);
    await ola.getByRole('button', { name: 'Debit/credit Card' }).click();
    await expect(problem).toHaveText('You must add a minimum of $5 in credit.');
  }
  expect(asked).toEqual([]);

  await ola.goBack();
  await expectGone(ola.locator('add-cash-sheet'));
  await expect(ola.getByRole('heading', { name: 'Wallet' })).toBeVisible();
});

test('Zoe has too little for a call, and tops up on the way', async ({ person, servers }) => {
  servers.control.additions(false);
  servers.control.balance('zoe', 0.5);
  const zoe = await person('zoe');
  const card = zoe.locator('user-card').filter({ has: zoe.getByRole('button', { name: 'bartek', exact: true }) }).first();
  await card.getByRole('button', { name: 'Video connection' }).click();
  const panel = zoe.locator('wallet-panel');
  await expect(panel).toContainText('your balance is too low');
  const addCredit = panel.getByRole('button', { name: 'Add credit' });
  await addCredit.click();
  await expect(zoe.locator('add-cash-sheet')).toBeVisible();
  // Back closes what one sees.
  await zoe.goBack();
  await expectGone(zoe.locator('add-cash-sheet'));
  await zoe.goBack();
  await expectGone(panel);

  await card.getByRole('button', { name: 'Video connection' }).click();
  await addCredit.click();
  await zoe.getByRole('button', { name: '$ 10' }).click();
  await pay(zoe, '$10.00');
  await expect(panel).toContainText('$10.50');
  await expect(panel).not.toContainText('your balance is too low');
});

for (const knowsTokens of [true, false]) {
  test(`Ola sends Bartek five dollars, once, though the answer gets lost, and cannot send more than she has${knowsTokens ? '' : ', where the server knows no tokens'}`, async ({ person, servers, expectedErrors }) => {
    expectedErrors.push(/ERR_FAILED/);
    if (!knowsTokens) expectedErrors.push(/404/);
    servers.control.additions(knowsTokens);
    const [ola, bartek] = [await person('ola'), await person('bartek')];
    const balance = async (nick: string): Promise<number> => {
      const { token } = servers.control.signIn(nick);
      const reply = await fetch(`http://localhost:${servers.ports.rest}/en/api/wallet/`, { headers: { Authorization: `Bearer ${token}` } });
      return (await reply.json()).wallet.value;
    };
    const before = await balance('bartek');
    const card = ola.locator('user-card').filter({ has: ola.getByRole('button', { name: 'bartek', exact: true }) }).first();
    await card.getByRole('button', { name: 'Chat', exact: true }).click();

    await ola.getByRole('button', { name: 'Send money' }).click();
    const box = ola.getByRole('dialog', { name: 'Send funds for bartek' });
    await expect(box).toContainText('$ 20.00');
    await box.getByRole('textbox', { name: 'any' }).fill('20.01');
    await box.getByRole('button', { name: 'Send' }).click();
    await expect(box.getByRole('alert')).toHaveText('Enter the correct value, minimum of $0.1, maximum of $20.00');

    await loseAnswer(ola, '**/wallet/send-cash/*');
    await box.getByRole('button', { name: '$ 5' }).click();
    // He may be looking at it.
    if (knowsTokens) {
      const connected = bartek.waitForEvent('websocket');
      await bartek.goto('/wallet');
      await connected;
      await expect(bartek.locator('transaction-row').first()).toBeVisible();
    }
    const opened = bartek.locator('info-banner button', { hasText: 'Sent you money' }).click();
    // Two taps before any answer.
    await box.getByRole('button', { name: 'Send' }).evaluate((button: HTMLElement) => {
      button.click();
      button.click();
    });
    await expect(box).toHaveCount(0);
    await expect(ola.locator('message-row')).toHaveText(/Sent\s+- \$5/);
    expect([await balance('ola'), Math.round(100 * (await balance('bartek') - before))]).toEqual([15, 500]);

    // The notice leads to his wallet.
    await opened;
    await expect(bartek.locator('page-wallet transaction-row').first()).toContainText(/ola.*\+5\.00/s);
    await expect(bartek.locator('page-wallet')).toHaveCount(1);
    await bartek.goBack();
    await bartek.locator('start-header').getByRole('button', { name: 'Chat' }).click();
    await bartek.locator('messenger-history .list-row').filter({ hasText: 'ola' }).locator('.open').click();
    await expect(bartek.locator('message-row')).toHaveText(/You've got\s+\+ \$5/);
  });
}

test('a box for money closes for its own alone, and a tap that sent nothing says so', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/);
  const ola = await person('ola');
  const card = ola.locator('user-card').filter({ has: ola.getByRole('button', { name: 'bartek', exact: true }) }).first();
  await card.getByRole('button', { name: 'Chat', exact: true }).click();
  const box = ola.locator('tip-box');
  const choose = async (amount: string) => {
    await ola.getByRole('button', { name: 'Send money' }).click();
    await box.getByRole('button', { name: `$ ${amount}` }).click();
  };
  const send = () => box.getByRole('button', { name: 'Send' }).click();
  const close = () => box.getByRole('button', { name: 'Close' }).click();

  servers.control.delay('/wallet/send-cash/2', 2_000);
  await choose('5');
  await send();
  await close();
  await choose('1');
  await expect(ola.locator('message-row')).toHaveText([/- \$5/]);
  await expect(box.getByRole('button', { name: '$ 1' })).toHaveAttribute('aria-pressed', 'true');

  await loseAnswer(ola, '**/wallet/send-cash/*');
  await loseAnswer(ola, '**/wallet/transfer/outcome');
  await send();
  await expect(box.getByRole('alert')).toContainText("We're still checking");
  await close();
  await ola.unrouteAll();
  await choose('1');
  await send();
  await expect(box.getByRole('alert')).toHaveText('The money that you sent earlier has arrived: $1');
  await send();
  await expect(box).toHaveCount(0);
  await expect(ola.locator('message-row')).toHaveText([/- \$5/, /- \$1/, /- \$1/]);
});

test('Bartek names the address that his earnings go to, and reads whom to ask for a payout', async ({ person, servers, expectedErrors }) => {
  // Nobody keeps PINs there.
  expectedErrors.push(/404/);
  servers.control.additions(false);
  const bartek = await person('bartek', { route: 'settings' });
  const address = bartek.getByRole('textbox', { name: 'PayPal' });
  await address.fill('money@bartek.test');
  await address.blur();
  await expect.poll(() => servers.backend.town.byNick('bartek')?.profile.email_paypal).toBe('money@bartek.test');
  await bartek.goto('/wallet');
  await bartek.getByRole('button', { name: 'Withdraw funds' }).click();
  await expect(bartek.getByRole('dialog', { name: 'Withdraw funds' }).getByRole('link').first()).toHaveAttribute('href', /^mailto:/);
});

test('Ola scrolls through 45 lines of her wallet, though a page fails at first, and looks up whom she called', async ({ person, servers, expectedErrors }) => {
  servers.control.additions(false);
  expectedErrors.push(/500/);
  for (let cents = 1; cents <= 44; cents++) servers.control.paidCalls('ola', 'bartek', 1, cents);
  servers.control.fail('/transaction-history/latest/all');
  const ola = await person('ola');
  await ola.getByRole('button', { name: 'Wallet' }).click();
  await expect(ola.getByText('No transaction history')).toHaveCount(0);
  await ola.getByRole('button', { name: 'Refresh' }).click();
  const lines = ola.locator('transaction-row');
  await expect(async () => {
    await lines.last().scrollIntoViewIfNeeded();
    await expect(lines).toHaveCount(45, { timeout: 500 });
  }).toPass();
  const expected = [...Array.from({ length: 44 }, (_, index) => -(index + 1) / 100), 20];
  expect((await lines.locator('strong').allInnerTexts()).map(Number).sort((a, b) => a - b)).toEqual(expected.sort((a, b) => a - b));

  // A balance that can't be read again stays.
  const failure = ola.waitForResponse((response) => response.status() === 500);
  servers.control.fail('/wallet/');
  servers.control.dropSockets('ola');
  await failure;
  await expect(ola.getByRole('button', { name: 'Add credit' })).toBeVisible();
  await expect(ola.getByText('$10.10')).toBeVisible();

  // His picture leads to his profile, over the wallet.
  await lines.first().getByRole('button', { name: 'bartek' }).click();
  await expect(ola.locator('user-profile')).toContainText('bartek');
  await ola.goBack();
  await expectGone(ola.locator('user-profile'));
  await expect(lines.first()).toBeVisible();
  // The next time it has what is new.
  servers.backend.town.byNick('bartek')!.profile.description = 'I skate, too';
  await lines.first().getByRole('button', { name: 'bartek' }).click();
  await expect(ola.locator('user-profile')).toContainText('I skate, too');
});

// What Drovantes earn, the PIN that guards it, and the news.
import type { Page } from '@playwright/test';
import { PASSWORD } from './support/people.ts';
import { expect, expectGone, test } from './support/test.ts';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/** The month that lay so many days ago, as its button and its request name it. */
function monthAt(days: number): { name: RegExp; path: string } {
  // Goes back in steps of 24 hours and takes the month it lands in. March gives a name starting
  // with "March" and a path ending in "/03": `getMonth` counts from zero, hence the 1, and the
  // path wants two digits.
  const date = new Date(Date.now() - days * 24 * 3600_000);
  const month = String(date.getMonth() + 1).padStart(2, '0');
  return { name: new RegExp(`^${date.toLocaleDateString('en', { month: 'long' })}`), path: `/ranking/transactions/${date.getFullYear()}/${month}` };
}

test('Bartek looks from month to month: the last choice counts, and each week says what it is made of', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/500/);
  servers.control.additions(false);
  const bartek = await person('bartek');
  servers.control.paidCalls('ola', 'bartek', 1);
  await press(bartek, 'Earnings');
  const months = bartek.locator('.months');
  const sum = bartek.locator('.sums-of button').last();
  // The first month holds a paid call, the second holds nothing, so the two cannot be mistaken for
  // each other in the sum.
  const [good, empty] = [monthAt(112), monthAt(80)];
  // What comes in meanwhile counts, too, and leaves the choice as it is.
  const weeks = bartek.locator('.weeks button');
  await weeks.last().click();
  // Cuts off everything up to the last dollar sign, line breaks included, so that "$ 24.00" under
  // a label becomes 24.
  const before = Number((await sum.innerText()).replace(/^.*\$/s, ''));
  servers.control.paidCalls('ola', 'bartek', 1, 100);
  // The call added above is known only to the backend; this event makes the page fetch again. The
  // sum then has to grow by exactly 1.00 while the chosen week stays pressed.
  servers.control.emit('bartek', 'wallet-update', { room: '', receiver: 2, value: 1 });
  await expect(sum).toContainText((before + 1).toFixed(2));
  await expect(weeks.last()).toHaveAttribute('aria-pressed', 'true');

  // The first month's answer comes 1.5 seconds late, after the second month has been chosen and
  // shown. It must not replace what was chosen last.
  servers.control.delay(good.path, 1500);
  await months.getByRole('button', { name: good.name }).click();
  await months.getByRole('button', { name: empty.name }).click();
  await expect(sum).toHaveText(/\$\s0\.00/);
  await expect(bartek.getByText('No data.')).toBeVisible();
  // Longer than the delay, so the late answer is in by now and the same two checks are worth
  // repeating.
  await bartek.waitForTimeout(2000);
  await expect(sum).toHaveText(empty.name);
  await expect(sum).toHaveText(/\$\s0\.00/);

  // The next load of this month fails, and "Refresh" has to bring what the failed one did not.
  servers.control.fail(good.path);
  await months.getByRole('button', { name: good.name }).click();
  await press(bartek, 'Refresh');
  await expect(sum).toHaveText(/\$\s26\.00/);
  const summary = bartek.locator('week-summary');
  // The parts add up to the sum above: 24.00 + 0.00 + 2.00 = 26.00.
  await expect(summary).toContainText(/Drovo Video\s*\+ \$ 24\.00\s*Drovo NOW\s*\+ \$ 0\.00\s*Tip\s*\+ \$ 2\.00/);
  await bartek.locator('.weeks [aria-pressed=false]').first().click();
  await expect(summary).toContainText(/Available balance\s*\$ 0\.00/);

  await sum.click();
  const sheet = bartek.getByRole('dialog', { name: 'Transaction history' });
  await expect(sheet.getByRole('listitem')).toHaveText(/zoe.*You earned\s*\+24\.00\s*TIP\s*\+2\.00/s);
  // Her picture leads to her profile, over the list.
  await sheet.getByRole('button', { name: 'zoe' }).click();
  await expect(bartek.locator('user-profile').getByRole('heading', { name: 'zoe' })).toBeVisible();
  // One step back closes the profile only. The list beneath must still be there and takes a second
  // step.
  await bartek.goBack();
  await expectGone(bartek.locator('user-profile'));
  await expect(sheet.getByRole('listitem')).toBeVisible();
  await bartek.goBack();
  await expectGone(sheet);
  await expect(sum).toBeVisible();

  await expect(bartek.locator('rating-box strong')).toHaveText(/^5\.\d$/);
  await expect(bartek.locator('earnings-content .dot')).toHaveText('Promo Sum:');
  await bartek.getByRole('button', { name: 'Promo Sum' }).click();
  const coins = bartek.getByRole('dialog', { name: 'Promo Coin' });
  // Number and order both count: one call with two coins, five more calls, then three other
  // entries, nine in all.
  await expect(coins.getByRole('listitem')).toHaveText([/Drovo Video.*\+ 2/s, ...Array(5).fill(/Drovo Video/), /verified/, /promo video/, /Welcome/]);
  await bartek.goBack();
  // The dot stood there before the list was opened; having looked at it must take the dot away.
  await expect(bartek.locator('earnings-content .dot')).toHaveCount(0);
});

test('Bartek reads one of two news: the badge says so, also after a reload, and nothing in it can run', async ({ person, servers, expectedErrors }) => {
  servers.control.additions(false);
  expectedErrors.push(/inline event handler/);
  const bartek = await person('bartek');
  await bartek.route('**/fast-message/?*', async (route) => {
    const response = await route.fetch();
    const news = await response.json();
    // Each message gets a script and a picture with an event handler. `message` refers into
    // `news`, so changing it here changes what is handed on below.
    for (const { fast_message_object: message } of news) message.content += '<script>alert()</script><img src="data:," onerror="alert()">';
    await route.fulfill({ response, json: news });
  });
  const news = bartek.getByRole('button', { name: 'DrovoNews' });
  await expect(news).toContainText('2');
  await news.click();
  await expect(bartek.locator('drovo-news .unread')).toHaveCount(2);
  await bartek.getByRole('button', { name: /^Stories are here/ }).click();
  const message = bartek.locator('fast-message-panel');
  await expect(message.getByRole('listitem')).toHaveCount(2);
  // The added picture itself stays, which proves that the changed content has arrived. Only then
  // does it mean something that script and handler are missing.
  await expect(message.locator('app-markup img')).toHaveCount(1);
  await expect(message.locator('script, [onerror]')).toHaveCount(0);
  await press(bartek, 'Back');
  await expect(bartek.locator('drovo-news .unread')).toHaveCount(1);
  await expect(bartek.locator('page-ranking-and-earnings count-badge')).toHaveText('1');
  await bartek.reload();
  // After the reload the number comes from the backend anew, so the reading must have been
  // recorded there.
  await expect(news).toContainText('1');
});

test('Ola mistypes her new PIN, forgets it, and sets another with her password', async ({ person }) => {
  const ola = await person('ola', { route: 'modal-register-pin' });
  const first = ola.getByRole('textbox').first();
  const type = async (digits: string) => {
    await expect(first).toBeFocused();
    // What was wrong goes a moment later.
    await expect(first).toHaveValue('');
    // No faster than fingers are: the cursor has to reach the second row.
    await ola.keyboard.type(digits, { delay: 30 });
  };
  // From the last box of a row the cursor goes on to the next.
  await first.click();
  // Eight digits fill both rows: 1234 above and 1243 below, which do not match.
  await type('12341243');
  await press(ola, 'Save');
  await expect(ola.getByRole('alert')).toHaveText('Enter the same PIN code twice');
  // After the mistake both rows must be empty again with the cursor in the first box; `type` waits
  // for just that before it begins.
  await type('12341234');
  await press(ola, 'Save');
  await expect(ola.locator('user-card').first()).toBeVisible();

  await ola.goto('/modal-pin');
  await first.click();
  // The PIN is 1234, so each 1111 is wrong. The first two are merely turned down, and the third
  // ends the attempts.
  for (const answer of ["You've entered an incorrect PIN code", "You've entered an incorrect PIN code", 'Too many attempts. Try again in an hour']) {
    await type('1111');
    await press(ola, 'Confirm');
    await expect(ola.getByRole('alert')).toHaveText(answer);
  }

  await ola.goto('/modal-change-pin');
  // Saved with nothing filled in, to see that the password is asked for first.
  await press(ola, 'Save');
  await expect(ola.getByRole('alert')).toHaveText('Please enter password');
  await ola.getByRole('textbox', { name: 'Password' }).fill(PASSWORD);
  // This page has a password box as well, so the first box of the PIN is sought by its name.
  await ola.getByRole('textbox', { name: 'PIN code 1 / 4' }).click();
  await ola.keyboard.type('56785678', { delay: 30 });
  await press(ola, 'Save');
  await expect(ola.locator('user-card').first()).toBeVisible();
  await ola.goto('/modal-pin');
  await first.click();
  // The new PIN has to open the page at once, even though the wrong attempts before had shut it
  // for an hour.
  await type('5678');
  await press(ola, 'Confirm');
  await expect(ola.locator('user-card').first()).toBeVisible();
});

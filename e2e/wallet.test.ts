// Money comes in, exactly once, and goes to others.
import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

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

test('Ola adds ten dollars, after a card that is declined', async ({ person }) => {
  const ola = await person('ola');
  await openAddCash(ola);
  await ola.getByRole('button', { name: '$ 10' }).click();
  await ola.getByRole('button', { name: 'Debit/credit Card' }).click();
  const checkout = ola.frameLocator('iframe[title="Checkout"]');
  await checkout.getByRole('radio', { name: /declined/ }).check();
  await checkout.getByRole('button', { name: 'Pay $10.00' }).click();
  await expect(checkout.getByRole('alert')).toHaveText('The card was declined. Choose another one.');
  await expect(ola.getByText('There is a problem with adding credit to your account.')).toBeVisible();

  await checkout.getByRole('radio', { name: /accepted/ }).check();
  await checkout.getByRole('button', { name: 'Pay $10.00' }).click();
  await expect(ola.getByText('Credit has been added to your account.')).toBeVisible();
  await expect(ola.locator('add-cash-sheet')).toHaveCount(0);
  await expect(ola.getByText('$30.00')).toBeVisible();
});

test('a payment is not lost when its credit fails, nor when the app is closed then', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/500/);
  const ola = await person('ola');
  await openAddCash(ola);
  servers.control.fail('/wallet/add');
  await ola.getByRole('button', { name: '$ 10' }).click();
  await pay(ola, '$10.00');
  await expect(ola.getByText('We have your payment. The credit will be added in a moment.').first()).toBeVisible();
  await expect(ola.getByRole('button', { name: 'Debit/credit Card' })).toBeEnabled();
  await expect(ola.getByText('Credit has been added to your account.')).toBeVisible();
  await expect(ola.getByText('$30.00')).toBeVisible();

  await ola.getByRole('button', { name: 'Add credit' }).click();
  servers.control.fail('/wallet/add');
  await ola.getByRole('textbox', { name: 'any' }).fill('5,5');
  await pay(ola, '$5.50');
  await expect(ola.getByText('We have your payment.').first()).toBeVisible();
  await ola.reload();
  await expect(ola.getByText('Credit has been added to your account.')).toBeVisible();
  await expect(ola.getByText('$35.50')).toBeVisible();
});

test('less than five dollars is refused without asking anybody', async ({ person }) => {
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
});

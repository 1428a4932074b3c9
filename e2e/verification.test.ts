// A letter brings a code, and the code a verified profile.
import { expect, expectGone, tapsApart, test } from './support/test.ts';

test('Ola orders her letter with three stickers once, though the answer gets lost, and only its code verifies her', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/);
  servers.control.additions(false);
  servers.control.balance('ola', 5.95);
  const ola = await person('ola', { route: 'start-tabs/tabs/my-account' });
  await ola.getByRole('button', { name: 'Settings' }).click();
  await ola.getByRole('button', { name: 'Account verification' }).click();
  const form = ola.locator('verify-form');
  await expect(form.getByText('$2.99').first()).toBeVisible();
  const next = form.getByRole('button', { name: 'Next' });
  await next.click();
  await expect(form.getByLabel('First name')).toHaveValue('Ola');
  await next.click();
  await form.getByPlaceholder('0').fill('3');
  await expect(form.getByText('Total $5.96')).toBeVisible();

  const pay = form.getByRole('button', { name: 'Pay' });
  await pay.click();
  await expect(form.getByLabel('Country')).toBeFocused();
  const address = { 'Country': 'Poland', 'County/State': 'Mazowieckie', 'City': 'Warsaw', 'House number': '1', 'Post code': '00-001' };
  for (const [field, text] of Object.entries(address)) await form.getByLabel(field).fill(text);
  await next.click();
  await pay.click();
  await expect(form.getByRole('alert')).toBeInViewport({ ratio: 1 });
  await form.getByRole('checkbox').check();
  await next.click();
  await pay.click();
  await expect(ola.getByText('Add credit to your account to pay for verification')).toBeVisible();
  await ola.locator('add-cash-sheet').getByRole('button', { name: 'Close' }).last().click();
  servers.control.balance('ola', 10);

  await ola.route('**/user/verify/', async (route) => {
    await route.fetch();
    await route.abort();
  }, { times: 1 });
  await pay.click();
  await expect(ola.getByText('We cannot establish a connection right now')).toBeVisible();
  await pay.click();
  await ola.getByRole('button', { name: 'OK' }).click();
  await expect(form).toHaveCount(0);
  await tapsApart(ola);
  expect(servers.control.outbox()).toHaveLength(1);

  await ola.getByRole('button', { name: 'Account verification (Enter code)' }).click();
  const entry = ola.locator('enter-code');
  const { code } = servers.control.outbox()[0]!;
  const wrong = code === '12345' ? '54321' : '12345';
  await entry.getByRole('textbox').first().click();
  await ola.keyboard.type(wrong);
  await entry.getByRole('button', { name: 'Done' }).click();
  await expect(entry.getByRole('alert')).toHaveText('Wrong code');
  await ola.goBack();
  await expectGone(entry);
  await ola.getByRole('button', { name: 'Account verification (Enter code)' }).click();
  await expect(entry.getByRole('textbox').last()).toHaveValue(wrong.at(-1)!);
  for (let digit = 0; digit < 5; digit++) await entry.getByRole('textbox').nth(digit).fill(code[digit]!);
  await entry.getByRole('button', { name: 'Done' }).click();
  await expect(ola.getByRole('button', { name: 'Verified' })).toBeDisabled();
  await ola.goto('/wallet');
  await expect(ola.getByText('$4.04')).toBeVisible();
});

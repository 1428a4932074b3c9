// What somebody sets for themselves, behind the settings button.
import type { Page } from '@playwright/test';
import { PASSWORD } from './support/people.ts';
import { expect, tapsApart, test } from './support/test.ts';

const route = 'start-tabs/tabs/my-account';
const sheet = (page: Page) => page.locator('settings-panel');
const toast = (page: Page, hasText: string) => page.locator('ion-toast', { hasText });

async function open(page: Page, panel: string): Promise<void> {
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.locator('account-settings').getByRole('button', { name: panel }).click();
}

async function signIn(page: Page, name: string, password: string): Promise<void> {
  await page.getByRole('textbox', { name: 'E-mail / username' }).fill(name);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await page.getByRole('textbox', { name: 'Password' }).press('Enter');
}

test('Ola changes her nick, her password and, with her PIN, her e-mail, and only the new ones let her in again', async ({ person, servers }) => {
  const ola = await person('ola', { route });
  await open(ola, 'My personal details');
  const alerts = sheet(ola).getByRole('alert');
  const change = async (fields: Record<string, string>, refused: string[]) => {
    for (const [name, text] of Object.entries(fields)) await sheet(ola).getByRole('textbox', { name, exact: true }).fill(text);
    await sheet(ola).getByRole('button', { name: 'Save' }).click();
    if (refused.length) await expect(alerts).toHaveText(refused);
  };
  await sheet(ola).getByRole('button', { name: 'Username' }).click();
  await change({ 'Username': 'bartek' }, ['This username is taken']);
  await change({ 'Username': 'ola.nowak' }, []);

  await sheet(ola).getByRole('button', { name: 'Password' }).click();
  await change({ 'Current password': 'wrong-one', 'New password': 'short', 'Repeat new password': 'her-new-2' }, ['Password is too short']);
  await change({ 'New password': 'her-new-1' }, ['Passwords are not the same', 'Passwords are not the same']);
  await change({ 'Repeat new password': 'her-new-1' }, ['Wrong password']);
  await change({ 'Current password': PASSWORD }, []);

  await sheet(ola).getByRole('button', { name: 'E-mail' }).click();
  await change({ 'E-mail': 'eva@drovo.test' }, ['There is already an account with this e-mail']);
  servers.control.refuse('/change-email/', { status: 'validation', message: 'This e-mail can get no mail' });
  await change({}, ['This e-mail can get no mail']);
  await fetch(`http://localhost:${servers.ports.rest}/en/api/user/pin/`, {
    method: 'POST', body: JSON.stringify({ pin: '1234', replayPin: '1234' }), headers: { Authorization: `Bearer ${servers.control.signIn('ola.nowak').token}` },
  });
  await change({ 'E-mail': 'ola.new@drovo.test' }, []);
  const pin = ola.locator('page-modal-pin');
  await pin.getByRole('button', { name: 'Close' }).click();
  await expect(alerts).toHaveText('Enter your PIN first');
  await change({}, []);
  await pin.getByRole('textbox').first().click();
  await ola.keyboard.type('1234');
  await pin.getByRole('button', { name: 'Confirm' }).click();

  await ola.getByRole('button', { name: 'Log in', exact: true }).click();
  await signIn(ola, 'ola@drovo.test', 'her-new-1');
  await expect(ola.getByRole('alert')).toHaveText('No account with this e-mail or username');
  await signIn(ola, 'ola.nowak', PASSWORD);
  await expect(ola.getByRole('alert')).toHaveText('Wrong password');
  await signIn(ola, 'ola.new@drovo.test', 'her-new-1');
  await expect(ola.locator('ion-tab-bar')).toBeVisible();
});

test('what the server refuses goes back, and what it takes stays: a switch, a name, the language', async ({ person, servers }) => {
  servers.control.additions(false);
  const ola = await person('ola', { route });
  await open(ola, 'Notification settings');
  const flip = (name: string) => sheet(ola).getByRole('switch', { name });
  servers.control.refuse('/user/config/');
  await tapsApart(ola);
  await flip('Reactions').click();
  await expect(toast(ola, 'We cannot establish a connection')).toBeVisible();
  await expect(flip('Reactions')).toBeChecked();
  await flip('Transfer of funds').click();
  await ola.goBack();
  // Whoever taps everything twice gets there, too.
  await ola.getByRole('button', { name: 'My personal details' }).dblclick({ delay: 90 });
  await sheet(ola).getByRole('textbox', { name: 'First name' }).fill('Aleksandra');
  await ola.goBack();
  await expect.poll(() => servers.backend.town.byNick('ola')!.profile.first_name).toBe('Aleksandra');

  await ola.reload();
  await open(ola, 'Notification settings');
  await expect(flip('Transfer of funds')).not.toBeChecked();
  await expect(flip('Reactions')).toBeChecked();
  await ola.goBack();
  await ola.getByRole('button', { name: 'Select language' }).click();
  servers.control.refuse('/user/config/');
  await sheet(ola).getByRole('button', { name: 'العربية' }).click();
  await sheet(ola).getByRole('button', { name: 'Confirm' }).click();
  await expect(sheet(ola).getByRole('button', { name: 'English', exact: true })).toHaveAttribute('aria-pressed', 'true');
  await expect(ola.locator('html')).toHaveAttribute('lang', 'en');
  await sheet(ola).getByRole('button', { name: 'العربية' }).click();
  const asked = ola.waitForRequest(/\/ar\/api\/my-account/);
  await sheet(ola).getByRole('button', { name: 'Confirm' }).click();
  await asked;
  await expect(ola.locator('html')).toHaveAttribute('dir', 'rtl');
});

test('a promotional code brings its money once, though the answer gets lost', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/);
  const ola = await person('ola', { route });
  await open(ola, 'Promotional code');
  const add = sheet(ola).getByRole('button', { name: 'Add credit' });
  const type = async (code: string) => {
    await sheet(ola).getByRole('textbox').first().click();
    await ola.keyboard.type(code);
  };
  await type('1234567890');
  await add.click();
  await expect(sheet(ola).getByRole('alert')).toBeVisible();
  await type('50x05005005');
  await ola.route('**/promo-code/', async (answered) => {
    await answered.fetch();
    await answered.abort();
  }, { times: 1 });
  await add.click();
  await expect(toast(ola, 'We cannot establish a connection')).toBeVisible();
  await add.click();
  await expect(sheet(ola).getByText('$ 5')).toBeVisible();
  const { token } = servers.control.signIn('ola');
  const reply = await fetch(`http://localhost:${servers.ports.rest}/en/api/wallet/`, { headers: { Authorization: `Bearer ${token}` } });
  expect((await reply.json()).wallet.value_promo).toBe(5);
});

test('Bartek gives up being a Drovante, then his account, each with his password', async ({ person, servers }) => {
  servers.control.additions(false);
  const bartek = await person('bartek', { route: 'start-tabs/tabs/my-profile' });
  const known = () => servers.backend.town.byNick('bartek');
  const leave = async (password: string, button: string) => {
    await sheet(bartek).getByRole('textbox', { name: 'Password' }).fill(password);
    await sheet(bartek).getByRole('button', { name: button, exact: true }).click();
  };
  await open(bartek, 'My personal details');
  await sheet(bartek).getByText('I want to delete my account').click();
  await leave('wrong-one', 'Delete account');
  await expect(sheet(bartek).getByRole('alert')).toHaveText('Wrong password');
  expect(known()?.is_drovante).toBe(true);
  await leave(PASSWORD, 'Delete account');
  await bartek.locator('ion-tab-button[tab="my-account"]').click();
  await open(bartek, 'My personal details');
  await sheet(bartek).getByText('I want to delete my account').click();
  await leave(PASSWORD, 'Delete account permanently');
  await expect(bartek.getByRole('button', { name: 'Log in', exact: true })).toBeVisible();
  expect(known()).toBeUndefined();
});

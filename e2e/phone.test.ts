// What the app tells a phone, and what it makes of the phone's words.
import { commands, say, told } from './support/phone.ts';
import { expect, test } from './support/test.ts';

const android = { phone: { system: 'android' as const } };
const ios = { phone: { system: 'ios' as const } };

/** As Android brings a push: with texts alone. */
const push = (extras: object) => ({ title: 'ola', body: 'Hi', data: { extras: JSON.stringify(extras) } });

test('A tapped push opens what it is about, and one of a call rings over the calls tab', async ({ person, servers }) => {
  const { id } = servers.control.signIn('ola');
  const page = await person('bartek', android);
  await page.waitForLoadState('networkidle');
  await say(page, 'pushNotificationActionPerformed', { actionId: 'tap', notification: push({ type: 'chat-message', senderId: `${id}` }) });
  await expect(page.locator('messenger-content')).toContainText('ola');

  servers.control.pendingConnection('ola', 'bartek');
  await say(page, 'pushNotificationReceived', push({ type: 'start-video', caller: id }));
  await expect(page.locator('incoming-connection')).toContainText('ola');
  await expect(page).toHaveURL(/all-notifications$/);
});

test('The phone is awake before its own screen shows a call', async ({ person, servers }) => {
  const { id } = servers.control.signIn('ola');
  const page = await person('bartek', { phone: { ...android.phone, environment: { nativeCallScreens: true } } });
  await page.waitForLoadState('networkidle');
  servers.control.pendingConnection('ola', 'bartek');
  await say(page, 'connection_messages', {});
  await expect.poll(() => commands(page)).toContain(`open_incoming_connection,${id}`);
  expect(await told(page, 'BackgroundMode.unlock')).toHaveLength(1);
});

test('One press of the back button closes the profile alone, and not the wallet under it', async ({ person, servers }) => {
  servers.control.paidCalls('ola', 'bartek', 1);
  const page = await person('ola', android);
  await page.getByRole('button', { name: 'Wallet' }).click();
  const [wallet, profile] = [page.getByRole('heading', { name: 'Wallet' }), page.locator('user-profile')];
  await page.locator('page-wallet').getByRole('button', { name: 'bartek' }).first().click();
  await expect(profile).toBeVisible();
  await say(page, 'backButton', { canGoBack: true });
  await page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  await expect(profile).toBeHidden();
  await page.waitForTimeout(600);
  await expect(wallet).toBeVisible();
});

test('The page rises above the keyboard, unless the web view has made room already', async ({ person }) => {
  const page = await person('ola', ios);
  const lifted = () => page.evaluate(() => document.documentElement.style.getPropertyValue('--keyboard-height'));
  const keyboard = (event: string, keyboardHeight = 0) =>
    page.evaluate(([name, height]) => void dispatchEvent(Object.assign(new Event(name), { keyboardHeight: height })), [event, keyboardHeight] as const);
  await keyboard('keyboardWillShow', 300);
  await expect.poll(lifted).toBe('300px');
  await page.setViewportSize({ width: 430, height: 632 });
  await expect.poll(lifted).toBe('0px');
  await keyboard('keyboardWillHide');
  await page.setViewportSize({ width: 430, height: 932 });
  await expect.poll(lifted).toBe('0px');
});

test('A new notification is felt', async ({ person, servers }) => {
  const [anna, john] = [await person('bartek', android), await person('bartek', ios)];
  await Promise.all([anna, john].map((page) => page.waitForLoadState('networkidle')));
  servers.control.emit('bartek', 'new_notification', {} as never);
  await expect.poll(() => commands(anna)).toContain('vibrate-light');
  await expect.poll(() => told(john, 'Haptics.vibrate')).toEqual([{ duration: 1000 }]);
});

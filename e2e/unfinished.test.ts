// The app starts anew after calls, and for a new version, but not while somebody would lose something by that.
import { commands, say } from './support/phone.ts';
import { expect, expectGone, test } from './support/test.ts';

declare const drovoHandlers: () => Record<string, number>;

test('A call comes while Bartek cuts his new promo video and a picture of Ola is on its way to him: afterwards both are there', async ({ person }) => {
  const [ola, bartek] = [await person('ola'), await person('bartek', { route: 'my-account-drovante' })];
  const editor = bartek.locator('page-modal-profile-preview');
  await bartek.getByRole('button', { name: 'Edit your PromoVideo' }).click();
  const video = bartek.waitForEvent('filechooser');
  await editor.getByRole('button', { name: 'Send', exact: true }).click();
  await (await video).setFiles('backend/media/clips/promo-amara.webm');
  await expect(bartek.locator('photo-crop')).toBeVisible();

  const { promise: networkIsBetter, resolve: improve } = Promise.withResolvers<void>();
  await ola.route('**/chat/file/', async (route) => {
    await networkIsBetter;
    await route.continue();
  });
  const card = ola.locator('user-card', { hasText: 'bartek' }).first();
  await card.getByRole('button', { name: 'Chat' }).click();
  const picture = ola.waitForEvent('filechooser');
  await ola.locator('#ChatFooter').getByRole('button', { name: 'Gallery' }).click();
  await (await picture).setFiles('backend/media/photos/atelier-day.jpg');
  await ola.locator('modal-photo-preview').getByRole('button', { name: 'Select' }).click();
  await expect(ola.locator('chat-picture')).toBeVisible();
  await ola.goBack();

  await card.getByRole('button', { name: /Video connection/ }).click();
  await bartek.getByRole('button', { name: 'Accept', exact: true }).click();
  await expect(ola.locator('call-screen')).toContainText('The app starts charging fees in:');
  await ola.getByRole('button', { name: 'End the connection' }).click();
  await ola.getByRole('button', { name: 'Yes', exact: true }).click();
  for (const page of [ola, bartek]) await page.locator('call-summary').getByRole('button', { name: 'Close' }).click();
  for (const page of [ola, bartek]) await expect(page.locator('user-card').first()).toBeVisible({ timeout: 15_000 });

  improve();
  await bartek.locator('start-header').getByRole('button', { name: 'Chat' }).click();
  await bartek.locator('messenger-history .list-row').filter({ hasText: 'ola' }).locator('.open').click();
  await expect(bartek.locator('chat-picture')).toHaveCount(1);
  for (const panel of ['messenger-content', 'messenger-history']) {
    await bartek.goBack();
    await expectGone(bartek.locator(panel));
  }
  await bartek.locator('ion-tab-button[tab="my-profile"]').click();
  await bartek.getByRole('button', { name: 'Edit your PromoVideo' }).click();
  await expect(editor.getByRole('button', { name: 'Post', exact: true })).toBeEnabled();
});

test("Bartek's phone comes back after a long while: the call goes on, and without one the app starts anew", async ({ person }) => {
  const [ola, bartek] = [await person('ola'), await person('bartek', { phone: { system: 'android' } })];
  await ola.locator('user-card', { hasText: 'bartek' }).first().getByRole('button', { name: /Video connection/ }).click();
  await bartek.getByRole('button', { name: 'Accept', exact: true }).click();
  await expect(ola.locator('call-screen')).toContainText('The app starts charging fees in:');
  // While a page goes, there is no answer.
  const begun = () => bartek.evaluate(() => performance.timeOrigin).catch(() => 0);
  const begin = await begun();
  await say(bartek, 'diff1');
  await ola.waitForTimeout(1_500);
  await expect(ola.locator('call-screen')).toContainText('The app starts charging fees in:');
  await ola.getByRole('button', { name: 'End the connection' }).click();
  await ola.getByRole('button', { name: 'Yes', exact: true }).click();
  await bartek.locator('call-summary').getByRole('button', { name: 'Close' }).click();
  await expect.poll(begun, { timeout: 15_000 }).toBeGreaterThan(begin);
  await expect(bartek.locator('user-card').first()).toBeVisible();
  await bartek.waitForLoadState('networkidle');
  const again = await begun();
  await say(bartek, 'diff1');
  await expect.poll(begun).toBeGreaterThan(again);
});

test("Ola's phone comes back after a long while: what she was writing is still there, and the app starts anew once it is gone", async ({ person }) => {
  const ola = await person('ola', { phone: { system: 'android' } });
  await ola.locator('user-card', { hasText: 'bartek' }).first().getByRole('button', { name: 'Chat' }).click();
  const text = ola.getByRole('textbox', { name: 'Message' });
  await text.fill('Dear Bartek');
  await ola.waitForLoadState('networkidle');
  await say(ola, 'diff1');
  await ola.waitForTimeout(1_000);
  await expect(text).toHaveValue('Dear Bartek');
  await text.fill(' ');
  await say(ola, 'diff1');
  await expect(text).toHaveCount(0);
});

test('Ola comes back from the camera after a long while: her new picture is still there', async ({ person }) => {
  const ola = await person('ola', { phone: { system: 'android' }, route: 'my-account' });
  await ola.getByRole('button', { name: 'Profile picture' }).click();
  await ola.getByRole('button', { name: 'Camera', exact: true }).click();
  await expect.poll(() => commands(ola)).toContain('open_profile_image');
  await ola.waitForLoadState('networkidle');
  await say(ola, 'diff1');
  const content = await ola.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 400 });
    canvas.getContext('2d')!.fillRect(0, 0, 300, 400);
    return canvas.toDataURL('image/jpeg');
  });
  await say(ola, 'avatar_new_file', { content });
  await expect(ola.locator('photo-crop')).toBeVisible();
  // She looks at it for a while, elsewhere.
  await ola.waitForTimeout(3_500);
  await say(ola, 'diff1');
  await ola.waitForTimeout(1_000);
  await expect(ola.locator('photo-crop')).toBeVisible();
});

test('The server has a newer app, without the files of the old one: who opens something of that gets the new one', async ({ person, expectedErrors }) => {
  expectedErrors.push(/404/);
  const ola = await person('ola');
  await ola.waitForLoadState('networkidle');
  let isNew = false;
  await ola.route(/\/chunk-[\w-]+\.js$/, (route) => isNew ? route.continue() : route.fulfill({ status: 404 }));
  await ola.route(({ pathname }) => pathname === '/', (route) => {
    isNew = route.request().isNavigationRequest();
    return isNew ? route.continue() : route.fulfill({ body: '<script src="main-NEWER.js" type="module"></script>' });
  });
  const wallet = ola.locator('start-header').getByRole('button', { name: 'Wallet' });
  await wallet.click();
  await expect.poll(() => isNew).toBe(true);
  await wallet.click();
  await expect(ola.locator('page-wallet')).toBeVisible();
});

test('Nothing can be loaded in the moment when Ola calls: the app of Bartek starts anew, and rings', async ({ person }) => {
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  const files = /\/chunk-[\w-]+\.js$/;
  // The app hears calls by then, and hasn't loaded their screens ahead yet.
  await expect.poll(() => bartek.evaluate(() => drovoHandlers()['connection-start'])).toBe(1);
  await bartek.route(files, (route) => route.abort('internetdisconnected'));
  await bartek.route(({ pathname }) => pathname === '/', async (route) => {
    if (route.request().isNavigationRequest()) await bartek.unroute(files);
    await route.continue();
  });
  // As if it had been open for a while.
  await bartek.evaluate(() => {
    const now = performance.now.bind(performance);
    performance.now = () => now() + 60_000;
  });
  await ola.locator('user-card', { hasText: 'bartek' }).first().getByRole('button', { name: /Video connection/ }).click();
  await expect(bartek.getByRole('button', { name: 'Accept', exact: true })).toBeVisible({ timeout: 15_000 });
});

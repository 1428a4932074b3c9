// A Drovante's own profile: edited, filmed, published.
import { expect, expectGone, test } from './support/test.ts';

/**
 * Handed to `person` as the page to start on. The test about publishing starts on the account tab
 * instead.
 */
const route = 'my-account-drovante';

test('Eva changes what clients read of her, and each row has it at once; Ola finds it on her card', async ({ person, servers }) => {
  servers.control.additions(false);
  // This is the backend's own record, changed before Eva's page is opened so that it loads these
  // values.
  const known = servers.backend.town.byNick('eva')!;
  known.profile.price = 10;
  known.status = 'free';
  const eva = await person('eva', { route });
  // A row's button holds its label and its current value, so it is found by part of its name and
  // then checked for the value.
  const row = (name: string) => eva.locator('my-account-drovante').getByRole('button', { name });
  const save = eva.getByRole('button', { name: 'Save' });

  await row('Hourly rate').click();
  const price = eva.locator('edit-price');
  const hourly = price.getByRole('textbox');
  // The price is kept in whole cents per minute: 10 / 60 is 0.1667, rounded to 0.17, and 0.17 * 60
  // gives 10.20 an hour.
  await expect(hourly).toHaveValue('10.20');
  await expect(price.getByText('$ 0.17 /min')).toBeVisible();
  await hourly.fill('12');
  // For 12 the suggestions must include 12.00, which is 0.20 a minute, the next cent at 0.21 * 60
  // = 12.60, and ten times the amount. The filter leaves other suggestions out of the comparison.
  await expect(price.getByRole('listitem').filter({ hasText: /^ ?\$ 12\.|120\.00/ })).toHaveText(['$ 12.00 /h', '$ 12.60 /h', '$ 120.00 /h']);
  await price.getByRole('button', { name: '$ 12.60 /h' }).click();
  await save.click();
  await expect(row('Hourly rate')).toContainText('12.60');

  await row('What I Can do').click();
  await eva.locator('edit-profile-input').getByRole('textbox').fill('Coffee houses and their stories');
  await save.click();
  await row('City').click();
  await eva.locator('edit-location').getByRole('textbox').fill('Graz');
  await eva.locator('edit-location').getByRole('button', { name: /Austria, Graz/ }).click();
  await save.click();
  await row('# Hashtags').click();
  await eva.locator('edit-tags').getByRole('textbox').fill('#coffee #vienna');
  await eva.locator('edit-tags').getByRole('button', { name: 'Save' }).click();
  await row('Languages').click();
  await eva.locator('edit-select-language').getByRole('textbox', { name: 'Search' }).fill('swa');
  await eva.locator('edit-select-language').getByRole('button', { name: 'Swahili' }).click();
  await eva.locator('edit-select-language').getByRole('button', { name: 'Confirm' }).click();

  // Run twice: before the reload it shows that the rows follow each change by themselves, after it
  // that the changes were kept.
  const shown = async () => {
    await expect(row('Hourly rate')).toContainText('12.60');
    await expect(row('What I Can do')).toContainText('Coffee houses');
    await expect(row('City')).toContainText('Austria, Graz');
    await expect(row('# Hashtags')).toContainText('#coffee #vienna');
    await expect(row('Languages')).toContainText('Swahili');
  };
  await shown();
  await eva.reload();
  await shown();

  const ola = await person('ola');
  const inFeed = ola.locator('card-list').first().locator('li').filter({ has: ola.getByRole('button', { name: 'eva', exact: true }) });
  // Eva's card may lie further down than the feed has loaded. Each attempt scrolls to the last
  // card to get more and gives up after half a second, so that the next scroll follows soon.
  await expect(async () => {
    if (!(await inFeed.count())) await ola.locator('card-list').first().locator('li').last().scrollIntoViewIfNeeded();
    await expect(inFeed).toHaveCount(1, { timeout: 500 });
  }).toPass();
  await inFeed.locator('.nick').click();
  const card = ola.locator('user-profile');
  await expect(card.getByText('Coffee houses and their stories')).toBeVisible();
  // The price shows up here per minute: 12.60 / 60 = 0.21.
  for (const text of ['$0.21/min', 'Austria, Graz', 'Swahili', '#coffee']) await expect(card).toContainText(text);
});

test('Bartek films one cover video after the other, watches one and deletes the second', async ({ person, servers }) => {
  servers.control.additions(false);
  const bartek = await person('bartek', { route });
  const button = (name: string) => bartek.getByRole('button', { name, exact: true });
  const score = bartek.locator('my-account-drovante .score b');
  // `parseInt` stops at the percent sign, so "60%" becomes 60 and can be reckoned with.
  const points = async () => parseInt(await score.innerText());
  const film = async (slot: number) => {
    await button(`Add Video ${slot}`).click();
    await button('Record').click();
    // A busy machine draws no picture in less.
    await expect(bartek.getByRole('timer')).toHaveText(/0:0[4-9]/);
    await button('Stop recording').click();
    await button('Done').click();
  };

  // A session with the browser's own developer protocol, which Playwright offers for Chromium
  // only; it can slow the upload alone.
  const network = await bartek.context().newCDPSession(bartek);
  const sendBytesPerSecond = (uploadThroughput: number) =>
    network.send('Network.emulateNetworkConditions', { offline: false, latency: 0, downloadThroughput: -1, uploadThroughput });
  const ring = bartek.locator('cover-videos circle-progress-upload');
  const before = await points();
  // At 50,000 bytes a second the upload lasts long enough to be seen between 1% and 99%. The value
  // -1 further down lifts the limit again.
  await sendBytesPerSecond(50_000);
  await film(1);
  // A busy machine takes long to read the clip.
  await expect(ring).toHaveText(/^[1-9]\d?%$/, { timeout: 60_000 });
  // The recorder for another slot is opened and closed while the first upload is still running,
  // which must go on regardless.
  await button('Add Video 2').click();
  await button('Close').click();
  await sendBytesPerSecond(-1);
  await expect(ring).toHaveCount(0);
  expect(await points()).toBe(before);

  await button('Play 1').click();
  const player = bartek.locator('own-video');
  // A position above zero means that the video really plays; the player being open would not tell.
  await expect.poll(() => player.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0);
  await bartek.goBack();
  await expectGone(player);

  await button('Delete Video 2').click();
  await expect(bartek.getByText('Delete Video?')).toBeVisible();
  await button('Yes').click();
  await expect(button('Play 2')).toHaveCount(0);
  // Filming in slot 1 left the score as it was, while deleting the second video costs four points:
  // 60% would become 56%.
  await expect(score).toHaveText(`${before - 4}%`);
});

test('Ola sets a PIN and publishes her draft at the second try', async ({ person, servers }) => {
  // `ola` is the backend's record and `page` is her browser. The last line looks at the record to
  // see that publishing really took place there.
  const ola = servers.backend.town.byNick('ola')!;
  ola.config.show_creator = false;
  const page = await person('ola', { route: 'start-tabs/tabs/my-account' });
  const editor = page.locator('my-account-drovante');
  const openDraft = async () => {
    await page.getByRole('tab', { name: 'Be a' }).click();
    await expect(editor.getByText('Profile Draft')).toBeVisible();
  };
  const publish = editor.getByRole('button', { name: 'Be a' });

  // Who earns money has a PIN first.
  await openDraft();
  // Set before the first tap, so the PIN is asked for and saved, but the publishing that follows
  // it is turned down.
  servers.control.refuse('/user/profile/publish', { status: 'error', message: 'Not now' });
  await publish.click();
  await page.getByRole('group', { name: 'PIN code', exact: true }).getByRole('textbox').first().click();
  // The four digits are typed twice in one go, for the PIN and its repetition. The pause between
  // keys gives the cursor time to move from box to box.
  await page.keyboard.type('12341234', { delay: 30 });
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Not now')).toBeVisible();
  // The refusal concerns the publishing alone: the PIN form must be gone, and the profile must
  // still be a draft.
  await expect(page.locator('pin-form')).toHaveCount(0);
  await expect(editor.getByText('Profile Draft')).toBeVisible();

  await page.reload();
  await openDraft();
  // No PIN is typed this time. The one from the first try has to be known after the reload, and
  // the tap leads straight to the start page.
  await publish.click();
  await expect(page).toHaveURL(/tabs\/start$/);
  await expect(editor).toHaveCount(0);
  await expect(page.locator('ion-tab-button[tab="my-profile"]')).toBeVisible();
  expect(ola).toMatchObject({ is_drovante: true, status: 'free' });
});

test('Bartek is congratulated on a complete profile, once', async ({ person, servers }) => {
  const me = servers.backend.town.byNick('bartek')!;
  // Twelve copies of the first photo, with ids from 1000 to 1011 so that no two are taken for the
  // same. The record must have at least one photo and one cover video to copy from.
  me.photos = Array.from({ length: 12 }, (_, index) => ({ ...me.photos[0]!, id: 1000 + index }));
  me.coverVideos = [1, 2, 3].map((order_position) => ({ ...me.coverVideos[0]!, order_position }));
  me.verification = { ...me.verification, requested: '2027-01-01', done: '2027-01-09' };
  me.profile.description = 'walk '.repeat(81);
  // With everything else filled in above, the single hashtag is the one thing that holds the score
  // at 96%.
  me.hashtags = '#walk';
  const bartek = await person('bartek', { route });
  const score = bartek.locator('my-account-drovante').getByRole('button', { name: 'Your profile is ready in' });
  await expect(score).toContainText('96%');
  await score.click();
  await expect(bartek.locator('fill-info li')).toHaveText(['Add more hashtags']);
  await bartek.goBack();

  await bartek.getByRole('button', { name: '# Hashtags' }).click();
  // Eleven hashtags in place of one bring the missing four points and with them the
  // congratulation.
  await bartek.locator('edit-tags').getByRole('textbox').fill('#walk '.repeat(11));
  await bartek.locator('edit-tags').getByRole('button', { name: 'Save' }).click();
  const card = bartek.getByRole('heading', { name: 'Congratulations' });
  await expect(card.first()).toBeVisible();
  await bartek.getByRole('button', { name: 'Close' }).click();
  await expect(card).toHaveCount(0);
  await bartek.reload();
  // The score is awaited first, because "no congratulation" would also hold for a page that has
  // not loaded yet.
  await expect(score).toContainText('100%');
  await expect(card).toHaveCount(0);
});

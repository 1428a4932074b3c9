// Who is where: the map tab with its pins and cards, and the live position of a Drovante.
import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

const MAP = 'start-tabs/tabs/maps';
const WARSAW = { latitude: 52.2297, longitude: 21.0122 };
const OLSZTYN = { latitude: 53.78, longitude: 20.49 };

/**
 * The exact match keeps a short name from finding a longer one. A pin that stands for several
 * people is named by their number, as '2' further down.
 */
const pin = (page: Page, name: string) => page.locator('app-map').getByRole('button', { name, exact: true });

/** What is drawn `aside` px beside the middle of a pin. */
async function colour(page: Page, name: string, aside = 0): Promise<string> {
  await pin(page, name).waitFor();
  const { x, y, width, height } = (await pin(page, name).boundingBox())!;
  // The clip is two pixels square around the chosen point. A pin at x 100, 40 wide, with aside 7
  // gives x = 100 + 20 - 1 + 7 = 126.
  const picture = await page.screenshot({ clip: { x: x + width / 2 - 1 + aside, y: y + height / 2 - 1, width: 2, height: 2 } });
  // The page decodes the PNG, as the browser has a decoder at hand. The canvas holds one pixel, so
  // the top left one of the clip decides.
  const [red, green, blue] = await page.evaluate(async (data) => {
    const bitmap = await createImageBitmap(await (await fetch(`data:image/png;base64,${data}`)).blob());
    const canvas = new OffscreenCanvas(1, 1).getContext('2d')!;
    canvas.drawImage(bitmap, 0, 0);
    return canvas.getImageData(0, 0, 1, 1).data;
  }, picture.toString('base64'));
  // White and black go first, because the last line would give them a hue as well. For 220, 40, 60
  // the lowest is 40 and the highest 220, so neither fits, and 220 > 60 makes it red.
  if (Math.min(red, green, blue) > 200) return 'white';
  if (Math.max(red, green, blue) < 90) return 'black';
  return red > Math.max(green, blue) ? 'red' : green > blue ? 'green' : 'blue';
}

/**
 * Waiting for the start page makes sure that the map was really left before the second click
 * brings it back.
 */
async function openTabAgain(page: Page): Promise<void> {
  await page.locator('ion-tab-button[tab=start]').click();
  await page.locator('page-start').waitFor();
  await page.locator('ion-tab-button[tab=maps]').click();
}

test('Ola watches bartek for as long as he shows where he is: busy, on his way, and at home again', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/);
  // She doesn't tell where she is herself.
  const ola = await person('ola', { language: 'pl', route: MAP, context: { permissions: [] } });
  const bartek = await person('bartek', { route: MAP });
  await expect(pin(ola, 'marek')).toBeVisible({ timeout: 20_000 });
  // Where his pin lies at home is the measure for the moves below; the test corrects it once the
  // map itself has shifted.
  const home = (await pin(ola, 'bartek').boundingBox())!;
  expect(await colour(ola, 'bartek', 7)).toBe('green');

  await bartek.getByRole('button', { name: 'Update location' }).click();
  const sheet = bartek.locator('update-gps-position-popup');
  const stay = async () => {
    await sheet.locator('.choices button').first().click();
    // The anchors keep options such as 12 or 20 from matching.
    await bartek.locator('ion-picker-column-option', { hasText: /^2$/ }).click();
    await bartek.getByRole('button', { name: 'Select' }).click();
    await sheet.getByRole('button', { name: 'Update location' }).click();
  };
  // The request reaches the server but its answer is dropped: the position is stored although the
  // app sees a failure. It happens once, so the second stay() goes through.
  await bartek.route('**/user/location/', async (route) => {
    await route.fetch();
    await route.abort();
  }, { times: 1 });
  await stay();
  await expect(bartek.locator('ion-toast')).toBeVisible();
  await sheet.getByRole('button', { name: 'Cancel' }).click();
  await expect(sheet.getByRole('button', { name: 'Check out' })).toBeVisible(); // he is there all the same
  await stay();
  await expect(sheet.getByRole('button', { name: 'Check out' })).toBeVisible();
  await expect.poll(() => colour(ola, 'bartek', 7)).toBe('white'); // the ring of a live position

  servers.control.emit('ola', 'user-status-change', { user1: 1, user2: 2, status: 'taken' });
  await expect.poll(() => colour(ola, 'bartek')).toBe('red');
  await bartek.context().setGeolocation(OLSZTYN);
  // Olsztyn lies north of Warsaw, so the pin moves up and its y gets smaller.
  await expect.poll(async () => (await pin(ola, 'bartek').boundingBox())!.y).toBeLessThan(home.y - 20);
  // Marek stands still, so a shift of his pin is a shift of the map. It has to be measured before
  // the click that opens the card.
  const before = (await pin(ola, 'marek').boundingBox())!;
  await pin(ola, 'bartek').click();
  await expect(ola.locator('card-strip user-card')).toContainText('bartek');
  await expect.poll(() => colour(ola, 'bartek')).toBe('blue'); // above his card
  await ola.locator('card-strip').getByRole('button', { name: 'Zamknij' }).click();
  await expect.poll(() => colour(ola, 'bartek')).toBe('red');
  // If marek's pin went from y 300 to 260, a home at 400 is now to be found at 360.
  home.y += (await pin(ola, 'marek').boundingBox())!.y - before.y;

  // Bartek has not checked out, so the reloaded page has to go on reporting where he is.
  await bartek.reload();
  await bartek.context().setGeolocation(WARSAW);
  await expect.poll(async () => (await pin(ola, 'bartek').boundingBox())!.y).toBeGreaterThan(home.y - 5);
  await bartek.getByRole('button', { name: 'Update location' }).click();
  await sheet.getByRole('button', { name: 'Check out' }).click();
  await expect(sheet).toHaveCount(0);
  // After the check-out this move must stay unseen: were it still reported, his pin would end up
  // well above home.
  await bartek.context().setGeolocation(OLSZTYN);
  await openTabAgain(ola);
  // While the pin is missing the box is null, and the 0 keeps the poll going instead of throwing.
  await expect.poll(async () => Math.round((await pin(ola, 'bartek').boundingBox())?.y ?? 0)).toBe(Math.round(home.y));
});

test('Two at one point open both cards, once the map can come no closer', async ({ person, servers }) => {
  servers.control.additions(false);
  const { town } = servers.backend;
  for (const nick of ['bartek', 'marek']) {
    // Equal coordinates put both under one pin, which no zooming can split. The infinite end keeps
    // the positions from running out during the test.
    town.byNick(nick)!.position = { ...OLSZTYN, until: Infinity, valid_until_with_user_timezone: '2999-01-01 00:00:00' };
  }
  const ola = await person('ola', { language: 'pl', route: MAP });
  // The first click brings the map closer, which takes ola's own pin out of the picture. Only the
  // second one, with nothing left to zoom, opens the cards.
  await pin(ola, '2').click({ timeout: 20_000 });
  await expect(pin(ola, 'ola')).toHaveCount(0);
  await pin(ola, '2').click();
  await expect(ola.locator('card-strip user-card')).toHaveCount(2);
  // Key presses go to the focused element, so the strip needs the focus for Escape to reach it.
  await expect(ola.locator('card-strip')).toBeFocused();
  await ola.keyboard.press('Escape');
  await expect(ola.locator('card-strip')).toHaveCount(0);
});

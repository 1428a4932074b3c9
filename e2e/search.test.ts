// Whom one looks for: the form, the results with their chips, the past searches.
import type { Page } from '@playwright/test';
import { expect, expectGone, test } from './support/test.ts';

// Nothing here needs more than the real server has.
test.use({ additions: false });

const SEARCH = 'start-tabs/tabs/search';
const FIND = /users-listing\/find\?/;

const form = (page: Page) => page.locator('search-advanced');
const results = (page: Page) => page.locator('page-modal-search-results');
const cards = (page: Page) => results(page).locator('user-card');
const chip = (page: Page, name: string) => results(page).locator('.chips').getByRole('button', { name });
const past = (page: Page) => page.locator('search .list-row');

/** Moves both knobs from their ends. */
async function setPrice(page: Page, from: number, to: number): Promise<void> {
  const knobs = form(page).getByRole('slider');
  await knobs.first().focus();
  for (let price = 1; price < from; price++) await page.keyboard.press('ArrowRight');
  await knobs.last().focus();
  for (let price = 100; price > to; price--) await page.keyboard.press('ArrowLeft');
}

async function searchFor(page: Page, city: string): Promise<void> {
  await page.locator('search header button').click();
  await form(page).getByLabel('Where?').fill(city);
  await form(page).getByRole('button', { name: 'Search' }).click();
}

test('ola searches by price and gender, scrolls through everybody, and finds her search again', async ({ person }) => {
  const ola = await person('ola', { route: SEARCH });
  for (const round of [1, 2]) {
    await ola.locator('search header button').click();
    await setPrice(ola, 5, 50);
    await form(ola).getByRole('button', { name: 'Female' }).click();
    const answer = ola.waitForResponse(FIND);
    await form(ola).getByRole('button', { name: 'Search' }).click();
    const { counter, counter_active } = await (await answer).json();
    await expect(results(ola).getByRole('status')).toHaveText(`Found ${counter} drovo ${counter_active} Active`);
    await expect(chip(ola, '$5-$50')).toBeVisible();
    await expect(chip(ola, 'Female')).toBeVisible();
    await expect(async () => {
      await cards(ola).last().scrollIntoViewIfNeeded();
      expect(await cards(ola).count()).toBe(counter);
    }).toPass();
    const nicks = await cards(ola).locator('.nick').allTextContents();
    expect(new Set(nicks).size).toBe(counter);

    await ola.goBack();
    await expectGone(results(ola));
    await expect(form(ola).getByText('$5 - $50')).toBeVisible();
    await expect(form(ola).getByRole('button', { name: 'Female' })).toHaveAttribute('aria-pressed', 'true');
    await ola.goBack();
    await expectGone(form(ola));
    await expect(past(ola), `after search ${round}`).toHaveText(['$5-$50, Female']);
  }
});

test('the list is that of the last filter, whichever answer comes last', async ({ person }) => {
  const ola = await person('ola', { route: SEARCH });
  await searchFor(ola, 'France');
  await cards(ola).first().waitFor();
  await ola.goBack();
  await expectGone(results(ola));
  await form(ola).getByRole('button', { name: 'Female' }).click();
  await form(ola).getByRole('button', { name: 'Verified' }).click();
  await form(ola).getByRole('button', { name: 'Clear' }).click();
  await form(ola).getByRole('button', { name: 'Search' }).click();
  await cards(ola).first().waitFor();

  const { promise: late, resolve: goOn } = Promise.withResolvers<void>();
  await ola.route(FIND, async (route) => {
    await late;
    await route.continue();
  }, { times: 1 });
  await chip(ola, 'Verified').click();
  const last = ola.waitForResponse(FIND);
  await chip(ola, 'Female').click();
  const { counter } = await (await last).json();
  const count = results(ola).getByRole('status');
  await expect(count).toContainText(`Found ${counter} drovo`);
  const first = ola.waitForResponse(FIND);
  goOn();
  expect((await (await first).json()).counter).not.toBe(counter);
  await expect(async () => {
    await cards(ola).last().scrollIntoViewIfNeeded();
    expect(await cards(ola).count()).toBe(counter);
  }).toPass();
  await expect(count).toContainText(`Found ${counter} drovo`);
});

test('what was typed stays when a search fails, and who has gone since leaves the results', async ({ person, servers }) => {
  const ola = await person('ola', { route: SEARCH });
  await searchFor(ola, 'Nowhereville');
  await expect(form(ola).getByRole('alert')).toHaveText('Enter correct city');
  const where = form(ola).getByLabel('Where?');
  await expect(where).toHaveValue('Nowhereville');
  await where.fill('Warszawa');
  // What the app loads two seconds after its first screen is there, toasts included.
  await ola.waitForTimeout(2_500);
  await ola.waitForLoadState('networkidle');
  await ola.context().setOffline(true);
  await form(ola).getByRole('button', { name: 'Search' }).click();
  await expect(ola.getByText('We cannot establish a connection right now')).toBeVisible();
  await ola.context().setOffline(false);
  await form(ola).getByRole('button', { name: 'Search' }).click();
  await expect(cards(ola).locator('.nick')).toHaveText(['bartek']);

  servers.backend.town.people.delete(2);
  await cards(ola).locator('.nick').click();
  await expect(cards(ola)).toHaveCount(0);
});

test('Back closes the player, the map and the results one at a time, and leads to the form unless Drovo suggested the search', async ({ person }) => {
  const ola = await person('ola', { route: SEARCH });
  await searchFor(ola, 'France');
  await expect(results(ola).getByRole('status')).toContainText('Found 2 drovo');
  await results(ola).getByRole('button', { name: 'Show on the map' }).click();
  const map = ola.locator('page-modal-map');
  await map.getByRole('button', { name: 'chloe' }).click({ timeout: 20_000 });
  await map.getByRole('button', { name: 'Play promo video' }).click();
  const player = ola.locator('video-promo-swiper-fullscreen');
  await expect(player.getByRole('button', { name: 'Close' })).toBeVisible();
  for (const [open, below] of [[player, map], [map, results(ola)], [results(ola), form(ola)]] as const) {
    await ola.goBack();
    await expectGone(open);
    await expect(below).toBeVisible();
  }
  await ola.goBack();

  await ola.getByRole('button', { name: 'On camera right now' }).click();
  await results(ola).getByRole('button', { name: 'Show on the map' }).click();
  await expect(map.locator('app-map').getByRole('button').first()).toBeVisible({ timeout: 20_000 }); // all over the world
  await ola.goBack();
  await expectGone(map);
  await ola.goBack();
  await expectGone(results(ola));
  await expect(form(ola)).toHaveCount(0);
});

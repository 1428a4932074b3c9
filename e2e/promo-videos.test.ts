import type { Locator, Page } from '@playwright/test';
import { expect, expectGone, test } from './support/test.ts';

interface Point {
  x: number;
  y: number;
}

const cards = (page: Page) => page.locator('card-list').first().locator('user-card');
const play = (page: Page) => cards(page).getByRole('button', { name: 'Play promo video' }).first().click();
const player = (page: Page) => page.locator('video-promo-swiper-fullscreen');
const shown = (page: Page) => player(page).locator('.swiper-vertical .swiper-slide:not([inert])');
const isPlaying = (video: Locator) => expect.poll(() => video.evaluate((v: HTMLVideoElement) => !v.paused && v.currentTime > 0)).toBe(true);

async function drag(page: Page, from: Point, to: Point): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  const at = (part: number) => [{ x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part }];
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) });
  for (const part of [0.2, 0.4, 0.6, 0.8, 1]) await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(part) });
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

test('ola swipes from promo video to promo video, looks at a profile, and is back at that card', async ({ person }) => {
  const page = await person('ola');
  await cards(page).first().waitFor();
  const nicks = await cards(page).filter({ has: page.locator('.play') }).locator('.nick').allTextContents();
  await play(page);
  for (const [place, nick] of nicks.slice(0, 3).entries()) {
    if (place) await drag(page, { x: 200, y: 650 }, { x: 200, y: 250 });
    await expect(shown(page).locator('.person b')).toHaveText(nick);
    // A finger that comes earlier holds it where it is.
    await expect.poll(async () => (await shown(page).boundingBox())?.y).toBe(0);
    await isPlaying(shown(page).locator('video'));
    // One plays, the next waits.
    const paused = await page.locator('video').evaluateAll((all) => all.map((video) => (video as HTMLVideoElement).paused).sort());
    expect(paused).toEqual([false, true]);
  }

  await shown(page).locator('.person').click();
  const profile = player(page).locator('user-profile');
  await expect(profile.getByRole('heading', { name: 'Hashtags' })).toBeVisible();
  await page.goBack();
  await expectGone(profile);
  await isPlaying(shown(page).locator('video'));
  await page.goBack();
  await expectGone(player(page));
  await expect(cards(page).locator('.nick').getByText(nicks[2], { exact: true })).toBeInViewport();
});

test('the small window stays where ola has put it', async ({ person }) => {
  const page = await person('ola');
  const floating = page.locator('video-promo-swiper');
  await play(page);
  await shown(page).getByRole('button', { name: 'Small window' }).click();
  await expect.poll(() => floating.boundingBox()).toEqual({ x: 27, y: 932 - 240 - 67, width: 184, height: 240 });
  await drag(page, { x: 110, y: 740 }, { x: 425, y: 925 });
  const corner = { x: 430 - 184, y: 932 - 240, width: 184, height: 240 };
  await expect.poll(() => floating.boundingBox()).toEqual(corner);
  await expect(floating).toHaveCount(0, { timeout: 30_000 }); // the clip is over

  await page.reload();
  await play(page);
  await expect.poll(() => floating.boundingBox()).toEqual(corner);
  await page.setViewportSize({ width: 320, height: 600 });
  await expect.poll(() => floating.boundingBox()).toEqual({ x: 136, y: 360, width: 184, height: 240 });
  // Under a profile it rests.
  await page.locator('card-list').first().locator('.nick').first().click();
  await expect.poll(() => floating.locator('video').evaluate((video: HTMLVideoElement) => video.paused)).toBe(true);
  await page.goBack();
  await isPlaying(floating.locator('video'));
});

test('a promo video that exists as a playlist alone plays in a browser that knows none', async ({ person, servers }) => {
  const { promo } = servers.backend.town.people.get(2)!;
  Object.assign(promo!, { path: `http://127.0.0.1:${servers.ports.stream}/streams/promo-bartek.m3u8`, path_webm: null });
  const ola = await person('ola');
  await ola.addInitScript(() => {
    const { canPlayType } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.canPlayType = function (type) { return type.includes('mpegurl') ? '' : canPlayType.call(this, type); };
  });
  await ola.reload();
  await ola.locator('user-card', { hasText: 'bartek' }).first().getByRole('button', { name: /play/i }).first().click();
  const video = ola.locator('promo-video video').first();
  await expect.poll(() => video.evaluate((element: HTMLVideoElement) => element.currentTime)).toBeGreaterThan(1);
});

// How soon the next promo video is seen after a swipe, against a page that does nothing but swap the same files in two <video> elements.
import type { Browser, Page } from '@playwright/test';
import type { UserRecord } from '../contract/records.ts';
import { openPerson } from '../e2e/support/people.ts';
import type { Servers } from '../scripts/servers.ts';
import type { Contest } from './contest.ts';

const NEXT = "From a swipe until the next promo video's first painted frame";

/** About a middling phone. */
const CPU_SLOWDOWN = 4;
const SWIPES = 3;

declare global {
  var nextFrame: Promise<number>;
}

async function openApp(browser: Browser, town: Servers): Promise<Page> {
  town.control.reset();
  const page = await openPerson(browser, town, 'ola', { route: 'start-tabs' });
  await page.getByRole('button', { name: 'Play promo video' }).first().click();
  return page;
}

async function openBarePage(browser: Browser, town: Servers): Promise<Page> {
  town.control.reset();
  const page = await openPerson(browser, town, 'ola', { route: 'empty' });
  const listing = page.waitForResponse(/\/users-listing\/\?.*type=standard/);
  await page.goto('/start-tabs');
  const { users }: { users: UserRecord[] } = await (await listing).json();
  const files = users.flatMap((user) => user.path_promo_video_webm ?? []);
  // Any page of the app's origin that isn't the app.
  await page.goto('/assets/i18n/en.json');
  await page.setContent(`<!doctype html><meta name="viewport" content="width=device-width">
    <style>body { margin: 0 } video { position: fixed; width: 100%; height: 100%; object-fit: cover } .next { z-index: -1 }</style>
    <video loop playsinline preload="auto"></video><video loop playsinline preload="auto" class="next"></video>`);
  await page.evaluate(swapVideos, files);
  await page.touchscreen.tap(200, 400);
  return page;
}

/** Runs in the page: each swipe plays the video that waits, and has the other one load the next file. */
function swapVideos(files: string[]): void {
  let [shown, next] = document.querySelectorAll('video');
  let place = 1;
  [shown.src, next.src] = files;
  addEventListener('click', () => void shown.play(), { once: true });
  addEventListener('touchend', () => {
    if (shown.paused) return;
    [shown, next] = [next, shown];
    void shown.play();
    shown.className = '';
    next.className = 'next';
    next.src = files[++place % files.length];
  });
}

async function swipeThrough(page: Page): Promise<Record<string, number>> {
  try {
    const tools = await page.context().newCDPSession(page);
    await tools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
    const times: number[] = [];
    for (let swipe = 0; swipe < SWIPES; swipe++) {
      // One plays, the other is ready.
      await page.waitForFunction(() => {
        const videos = [...document.querySelectorAll('video')];
        return videos.length === 2 && videos.some(({ paused, currentTime }) => !paused && currentTime > 0.5) && videos.every(({ readyState }) => readyState === 4);
      });
      await page.evaluate(watchNextVideo);
      const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
        tools.send('Input.dispatchTouchEvent', { type, touchPoints });
      await touch('touchStart', { x: 200, y: 700 });
      for (let y = 650; y >= 300; y -= 50) await touch('touchMove', { x: 200, y });
      await touch('touchEnd');
      times.push(await page.evaluate(() => nextFrame));
    }
    return { [NEXT]: times.sort((a, b) => a - b)[Math.floor(SWIPES / 2)] };
  } finally {
    await page.context().close();
  }
}

/** Runs in the page: the swipe is over when the finger leaves the screen. */
function watchNextVideo(): void {
  const next = [...document.querySelectorAll('video')].find(({ paused }) => paused)!;
  let end = Infinity;
  addEventListener('touchend', () => (end = performance.now()), { capture: true, once: true });
  globalThis.nextFrame = new Promise((resolve) => {
    const look = (_now: number, { presentationTime }: { presentationTime: number }): unknown =>
      presentationTime > end ? resolve(presentationTime - end) : next.requestVideoFrameCallback(look);
    next.requestVideoFrameCallback(look);
  });
}

export const nextPromoVideo = (browser: Browser, town: Servers): Contest => ({
  figures: { [NEXT]: { unit: 'ms', timesTheOther: 1.3 } },
  sides: {
    'Drovo': async () => swipeThrough(await openApp(browser, town)),
    'Two <video> elements': async () => swipeThrough(await openBarePage(browser, town)),
  },
});

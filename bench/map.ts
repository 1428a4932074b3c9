// How soon the map tab shows a thousand people, and how busy it keeps the main thread while one moves it, against a page with
// MapLibre alone.
import { copyFileSync, cpSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import type { Browser, Page } from '@playwright/test';
import { openPerson } from '../e2e/support/people.ts';
import type { Servers } from '../scripts/servers.ts';
import { root } from '../scripts/tools.ts';
import type { Contest } from './contest.ts';

const SHOWN = 'From the tap on the map tab until 1,000 people are drawn';
const BUSY = "Main thread's busy time for each second of moving the map";

/** About a middling phone. */
const CPU_SLOWDOWN = 4;
/**
 * Stated in the label of SHOWN, too.
 */
const PEOPLE = 1_000;
const MOVING_MS = 3_000;

/** Everywhere in the view with which the map opens for somebody from Poland. */
function crowd({ control, backend }: Servers): void {
  control.reset();
  const bartek = backend.town.byNick('bartek')!;
  for (let index = 0; index < PEOPLE; index++) {
    // Latitudes run from 47 to below 57, longitudes from 15 to below 23. For index 100 the steps
    // give 61.803 and 41.421, whose remainders put the person at 48.803 and 16.421. Without chance
    // in it, each run and each side gets the same places.
    const [latitude, longitude] = [47 + (index * 0.61803) % 10, 15 + (index * 0.41421) % 8];
    // The profile is copied as well, so that Bartek keeps his own place.
    backend.town.add({ ...bartek, nick: `person${index}`, email: `${index}@drovo.test`, profile: { ...bartek.profile, latitude, longitude } });
  }
}

export function buildBareMap(folder: string): void {
  mkdirSync(folder, { recursive: true });
  cpSync(join(root, 'bench/bare-map'), folder, { recursive: true });
  // The library and its worker are two files and are put side by side in the folder that is
  // served.
  for (const file of ['maplibre-gl.mjs', 'maplibre-gl-worker.mjs']) copyFileSync(join(root, 'node_modules/maplibre-gl/dist', file), join(folder, file));
  // Fetched by a require of its own, as this file is an ES module. It turns the atlas from
  // TopoJSON into GeoJSON, which MapLibre can take as a source.
  const { feature } = createRequire(import.meta.url)('topojson-client');
  const world = JSON.parse(readFileSync(join(root, 'node_modules/world-atlas/countries-110m.json'), 'utf8'));
  writeFileSync(join(folder, 'countries.json'), JSON.stringify(feature(world, world.objects.countries)));
}

/** The side's page with its button for the map, and what is there once people are drawn. */
interface Side { page: Page; button: string; drawn: string }

async function openApp(browser: Browser, town: Servers): Promise<Side> {
  crowd(town);
  const page = await openPerson(browser, town, 'ola', { route: 'start-tabs', language: 'pl' });
  await page.locator('user-card').first().waitFor();
  return { page, button: 'ion-tab-button[tab=maps]', drawn: 'app-map button' };
}

async function openBarePage(browser: Browser, town: Servers, url: string): Promise<Side> {
  crowd(town);
  const page = await (await browser.newContext({ viewport: { width: 430, height: 932 }, isMobile: true, hasTouch: true })).newPage();
  // The token travels in the fragment, which the browser keeps from the server and the page's
  // script can read.
  await page.goto(`${url}/#${town.control.signIn('ola').token}`);
  return { page, button: 'button', drawn: 'output' };
}

/** Runs in the page. */
function timeUntil({ button, drawn }: { button: string; drawn: string }): Promise<number> {
  return new Promise((resolve) => {
    // Begin and end are read in the same page, so its own clock will do. What is waited for must
    // not exist before the click.
    const begin = performance.now();
    const watch = new MutationObserver(() => {
      if (!document.querySelector(drawn)) return;
      watch.disconnect();
      resolve(performance.now() - begin);
    });
    watch.observe(document, { childList: true, subtree: true });
    document.querySelector<HTMLElement>(button)!.click();
  });
}

async function show({ page, button, drawn }: Side): Promise<Record<string, number>> {
  try {
    const tools = await page.context().newCDPSession(page);
    await page.waitForTimeout(3_000); // what the app loads after its start
    await tools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
    const time = await page.evaluate(timeUntil, { button, drawn });
    // Lets the work after the first drawing settle, so that it does not count as moving.
    await page.waitForTimeout(2_000);
    // Drawn without a graphics card, a map keeps a slowed-down main thread busy all the time.
    await tools.send('Emulation.setCPUThrottlingRate', { rate: 1 });
    await tools.send('Performance.enable');
    const busy = async () => (await tools.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value;
    await page.mouse.move(215, 450);
    await page.mouse.down();
    // Taken with the button already pressed and held, so that the moves drag the map and the press
    // itself is not counted.
    const before = await busy();
    const begin = performance.now();
    // Bounded by time, not by steps: a slower page gets fewer moves in the same 3 s.
    for (let step = 0; performance.now() - begin < MOVING_MS; step++) {
      // Swings between 65 and 365 across and 250 and 650 down, inside a view of 430 by 932. It
      // starts where the button was pressed, and the unequal divisors keep the path from being one
      // straight line.
      await page.mouse.move(215 + 150 * Math.sin(step / 20), 450 + 200 * Math.sin(step / 33));
      await page.waitForTimeout(16);
    }
    // The real length, as the last step may end after MOVING_MS. A busy time of 0.9 s in 3 s gives
    // 300 ms a second.
    const seconds = (performance.now() - begin) / 1_000;
    return { [SHOWN]: time, [BUSY]: (((await busy()) - before) * 1_000) / seconds };
  } finally {
    await page.context().close();
  }
}

export const peopleOnMap = (browser: Browser, town: Servers, bare: string): Contest => ({
  figures: { [SHOWN]: { unit: 'ms', timesTheOther: 1.5 }, [BUSY]: { unit: 'ms', timesTheOther: 1.3 } },
  sides: {
    // The page is opened before show begins, so its start is in neither figure.
    Drovo: async () => show(await openApp(browser, town)),
    'MapLibre alone': async () => show(await openBarePage(browser, town, bare)),
  },
});

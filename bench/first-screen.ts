// How soon the app is there for somebody who opens it for the first time.
import type { Browser } from '@playwright/test';
import { capture } from '../scripts/tools.ts';
import type { Contest } from './contest.ts';

const ANSWER = "From navigation until the first screen's first button answers a tap";
const SCRIPTS = 'JavaScript transferred until then';

/** About a middling phone on a mobile network. */
const CPU_SLOWDOWN = 4;
const NETWORK = { offline: false, latency: 40, downloadThroughput: 10e6 / 8, uploadThroughput: 5e6 / 8 };

export async function buildBarePage(folder: string): Promise<void> {
  const { code, output } = await capture('ng', [
    'build',
    '--progress=false',
    '--browser=bench/bare/main.ts',
    '--index=bench/bare/index.html',
    '--ts-config=bench/bare/tsconfig.json',
    `--output-path=${folder}`,
  ]);
  if (code) throw new Error(output);
}

export const firstScreen = (browser: Browser, app: string, bare: string): Contest => ({
  figures: {
    [ANSWER]: { unit: 'ms' },
    [SCRIPTS]: { unit: 'KB', limit: 250 },
  },
  sides: {
    Drovo: () => open(browser, app),
    'Bare Ionic page': () => open(browser, bare),
  },
});

async function open(browser: Browser, url: string): Promise<Record<string, number>> {
  const context = await browser.newContext({ viewport: { width: 430, height: 932 }, isMobile: true, hasTouch: true, locale: 'en' });
  try {
    const page = await context.newPage();
    const tools = await context.newCDPSession(page);
    await tools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
    await tools.send('Network.enable');
    await tools.send('Network.emulateNetworkConditions', NETWORK);
    await page.goto(url, { waitUntil: 'commit' });
    const { time, bytes } = await page.evaluate(firstAnswer);
    return { [ANSWER]: time, [SCRIPTS]: bytes / 1000 };
  } finally {
    await context.close();
  }
}

/**
 * Runs in the page: waits for a button that can be tapped, taps it, and lets the page draw. Angular listens from the
 * moment that it creates a button, and Ionic marks one that works as hydrated.
 */
async function firstAnswer(): Promise<{ time: number; bytes: number }> {
  const frame = () => new Promise((resolve) => requestAnimationFrame(resolve));
  const firstButton = () =>
    [...document.querySelectorAll<HTMLElement>('ion-button.hydrated, button')].find((button) => {
      const { x, y, width, height } = button.getBoundingClientRect();
      const top = document.elementFromPoint(x + width / 2, y + height / 2);
      return width > 0 && !!top && (button === top || button.contains(top));
    });
  let button = firstButton();
  while (!button) {
    if (performance.now() > 20_000) throw new Error('The first screen shows no button');
    await frame();
    button = firstButton();
  }
  button.click();
  await frame();
  const scripts = performance.getEntriesByType('resource').filter(({ name }) => /\.js$/.test(name));
  const bytes = scripts.reduce((sum, script) => sum + (script as PerformanceResourceTiming).encodedBodySize, 0);
  return { time: performance.now(), bytes };
}

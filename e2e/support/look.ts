// npm run look -- --as ola --route start-tabs --width 320,430 --theme light,dark --lang en,ar
// Writes a picture of the page for every combination into tmp/look/, and all of them side by side into sheet.png.
import { mkdirSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { type BrowserContext, chromium, type Page } from '@playwright/test';
import type { UiLanguage } from '../../contract/words.ts';
import { build, built } from '../../scripts/build.ts';
import { findChromium, root } from '../../scripts/tools.ts';
import { CHROMIUM_ARGS, openPerson, type PersonOptions } from './people.ts';
import { startTown } from './town.ts';

const HELP = `npm run look -- [options]

  --as NICK        who is signed in; a visitor when absent
  --route PATH     page to open, "start-tabs"
  --width 320,430  widths, --height 932, --theme light,dark, --lang en,pl,ar
  --script FILE    runs its default export, async (page, person) => {}, before the picture is taken;
                   person('bartek') opens another user's app and answers that page
  --name NAME      file name to begin with; the route when absent
  --scale 2        pixels a point
  --build          builds the app first, if a source has changed`;

/**
 * parseArgs knows strings and booleans, so numbers arrive as text and are converted where they are
 * used. An unknown option throws.
 */
const { values: options } = parseArgs({
  options: {
    as: { type: 'string' },
    route: { type: 'string', default: '' },
    width: { type: 'string', default: '430' },
    height: { type: 'string', default: '932' },
    theme: { type: 'string', default: 'light' },
    lang: { type: 'string', default: 'en' },
    script: { type: 'string' },
    name: { type: 'string' },
    scale: { type: 'string', default: '1' },
    build: { type: 'boolean' },
    help: { type: 'boolean', short: 'h' },
  },
});
if (options.help) {
  console.log(HELP);
  process.exit(0);
}

type Script = (page: Page, person: (nick: string | null, more?: PersonOptions) => Promise<Page>) => Promise<void>;

const state = built();
// An old build is used as it is, with a notice, unless --build is given; a missing one is built in
// any case.
if (options.build || state === 'missing') await build();
else if (state === 'old') console.log('The app was built before the latest change: --build builds it again.');

/**
 * Resolved against the working directory, since import() would take a relative path from this
 * module's folder.
 */
const script: Script | undefined = options.script && (await import(resolve(options.script))).default;
const folder = join(root, 'tmp/look');
mkdirSync(folder, { recursive: true });

/**
 * Every width with every theme and every language: 320,430 with light,dark and en,ar gives 2 × 2 ×
 * 2 = 8 looks, the language changing fastest.
 */
const looks = options.width.split(',').flatMap((width) =>
  options.theme.split(',').flatMap((theme) => options.lang.split(',').map((language) => ({ width, theme, language }))),
);

const browser = await chromium.launch({ executablePath: findChromium(), args: CHROMIUM_ARGS });
const pictures: { name: string; data: Buffer }[] = [];
/**
 * A look that fails is reported and the rest go on; this flag turns the exit code to 1 at the end.
 */
let failed = false;

async function look({ width, theme, language }: (typeof looks)[number]): Promise<void> {
  // Slashes can't stand in a file name, so "a/b" becomes "a_b"; an empty route becomes "start".
  // With --as ola, start-tabs at 320 in light English gives "start-tabs-ola-320-light-en".
  const start = options.name ?? (options.route.replaceAll('/', '_') || 'start');
  const name = [start, options.as ?? 'visitor', width, theme, language].join('-');
  // Shared by everybody in this look. Width and scale are missing here: people whom a script opens
  // get openPerson's 430 and a scale of 1 unless it passes others.
  const common: PersonOptions = { language: language as UiLanguage, dark: theme === 'dark', height: Number(options.height) };
  // Several looks run at once, so each line says which one it belongs to.
  const report = (text: string) => console.log(`${name}: ${text}`);
  // A town for each, so that what a script does in one doesn't show in another.
  const town = await startTown();
  const contexts: BrowserContext[] = [];
  try {
    const open = async (nick: string | null, more?: PersonOptions) => {
      // What the caller passes comes last and wins over the common options.
      const opened = await openPerson(browser, town, nick, { ...common, ...more }, report);
      contexts.push(opened.context());
      return opened;
    };
    const page = await open(options.as ?? null, {
      route: options.route,
      width: Number(width),
      context: { deviceScaleFactor: Number(options.scale) },
    });
    await settled(page);
    if (script) {
      await script(page, open);
      // Again, because the script may have loaded or moved something.
      await settled(page);
    }
    const path = join(folder, `${name}.png`);
    // The screenshot is written to the file and also returned; the sheet is made from the returned
    // bytes.
    pictures.push({ name, data: await page.screenshot({ path }) });
    console.log(path);
  } catch (error) {
    failed = true;
    report(String(error));
  } finally {
    // Runs after a failure, too. The pages close first, so that none is left talking to a town
    // that has gone.
    await Promise.all(contexts.map((context) => context.close()));
    await town.close();
  }
}

/** All pictures side by side. */
async function sheet(): Promise<string> {
  const path = join(folder, 'sheet.png');
  // Wide enough for a full row: four pictures of at most 380 and three gaps of 12 make 1556.
  const page = await browser.newPage({ viewport: { width: 1560, height: 400 } });
  // Pictures arrive in the order in which they finish, so they are sorted by name. As data URLs
  // they need no server.
  const figures = pictures
    .sort((a, b) => a.name.localeCompare(b.name))
    .map(({ name, data }) => `<figure><img src="data:image/png;base64,${data.toString('base64')}">${name}</figure>`);
  await page.setContent(`<style>
    body { display: grid; grid-template-columns: repeat(${Math.min(4, pictures.length)}, max-content); gap: 12px; margin: 0; font: 14px sans-serif; background: #888 }
    figure { margin: 0 } img { display: block; max-width: 380px }
  </style>${figures.join('')}`);
  // A picture of the element reaches beyond the viewport's height of 400, so further rows are
  // included.
  await page.locator('body').screenshot({ path });
  return path;
}

/** A page is there, nothing loads any more and nothing moves, except what never stops. */
async function settled(page: Page): Promise<void> {
  await page.locator('.ion-page:not(.ion-page-invisible)').first().waitFor();
  // A page that keeps loading may never become idle; after four seconds it goes on regardless.
  await page.waitForLoadState('networkidle', { timeout: 4000 }).catch(() => {});
  await page.evaluate(async () => {
    let changed = performance.now();
    const watch = () => void (changed = performance.now());
    // Attributes are not watched, so an animation that writes styles doesn't put off the end.
    new MutationObserver(watch).observe(document, { childList: true, characterData: true, subtree: true });
    new PerformanceObserver(watch).observe({ type: 'resource' });
    const latest = changed + 4000;
    // Ends after 400 ms without a change, or after 4000 ms in all: with the last change at 1000 it
    // stops at about 1400.
    while (performance.now() < Math.min(changed + 400, latest)) await new Promise((end) => setTimeout(end, 50));
    // The finished promise of an endless animation, such as a spinner, would never resolve.
    const ending = document.getAnimations().filter((animation) => animation.effect?.getComputedTiming().endTime !== Infinity);
    // A cancelled animation rejects, which allSettled accepts; a paused one would hang, hence the
    // limit of 1500 ms.
    await Promise.race([Promise.allSettled(ending.map((animation) => animation.finished)), new Promise((end) => setTimeout(end, 1500))]);
  });
}

// Four at a time: more would only wait for the processor.
const waiting = [...looks];
await Promise.all(
  looks.slice(0, 4).map(async () => {
    // shift() takes a look off the list before anything is awaited, so no two workers get the same
    // one. Each fetches another as soon as it is done.
    for (let next = waiting.shift(); next; next = waiting.shift()) await look(next);
  }),
);
if (pictures.length > 1) console.log(await sheet());
await browser.close();
process.exit(failed ? 1 : 0);

// npm run bench [RUNS]: figures to look at. They depend on the machine, so nothing here ever fails.
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { CHROMIUM_ARGS } from '../e2e/support/people.ts';
import { startTown } from '../e2e/support/town.ts';
import { build } from '../scripts/build.ts';
import { freePorts } from '../scripts/ports.ts';
import { findChromium, root } from '../scripts/tools.ts';
import { startWebServer } from '../scripts/web-server.ts';
import { firstPicture, pictureAfterLoss } from './calls.ts';
import { longConversation, messageArrival } from './chat.ts';
import { measure } from './contest.ts';
import { feedScrolling, presenceOnCards } from './feed.ts';
import { buildBarePage, firstScreen } from './first-screen.ts';
import { buildBareMap, peopleOnMap } from './map.ts';
import { nextPromoVideo } from './promo.ts';

/**
 * At least ten runs: 5 becomes 10, while a missing argument, 0 or a word gives 12.
 */
const runs = Math.max(10, Number(process.argv[2]) || 12);
const bareFolder = join(root, 'tmp/bare');
const bareMapFolder = join(root, 'tmp/bare-map');

try {
  const executablePath = findChromium();
  await build();
  await buildBarePage(bareFolder);
  buildBareMap(bareMapFolder);
  const town = await startTown();
  const barePorts = await freePorts();
  await startWebServer(join(bareFolder, 'browser'), barePorts);
  // The bare map has an app port of its own but keeps the town's other ports, since it asks the
  // same town for its people as the app does. The bare page needs no town and gets only free
  // ports.
  const bareMapPorts = { ...town.ports, app: (await freePorts()).app };
  await startWebServer(bareMapFolder, bareMapPorts);
  const browser = await chromium.launch({ executablePath, args: CHROMIUM_ARGS });

  console.log(`Medians and spread of ${runs} runs taken in turns`);
  const contests = [
    firstScreen(browser, town.url, `http://localhost:${barePorts.app}`),
    feedScrolling(browser, town),
    presenceOnCards(browser, town),
    nextPromoVideo(browser, town),
    messageArrival(browser, town),
    longConversation(browser, town),
    firstPicture(browser, town),
    pictureAfterLoss(browser, town),
    peopleOnMap(browser, town, `http://localhost:${bareMapPorts.app}`),
  ];
  // One contest after the other, so that they don't slow each other down.
  for (const contest of contests) {
    // A contest that fails is reported and the rest still run; the outer catch is for failures in
    // building and starting, after which nothing can be measured.
    await measure(contest, runs).catch((error: unknown) => console.log('\nNot measured:', error));
  }
  await browser.close();
} catch (error) {
  console.log('Not measured:', error);
}
// Ends the process whatever is still open in it, and with 0 even after an error.
process.exit(0);

// How smoothly the start feed scrolls, against a page that shows the same without a framework, and how soon it shows who comes.
import type { Browser, CDPSession, Page } from '@playwright/test';
import type { UserRecord } from '../contract/records.ts';
import { openPerson } from '../e2e/support/people.ts';
import type { Servers } from '../scripts/servers.ts';
import type { Contest } from './contest.ts';

const BUSY = "Main thread's busy time for each second of scrolling through 100 cards";
const DRAWN = 'Pictures drawn in each second of it';
const PRESENCE = 'From a presence event on the socket until the card has changed';

/** About a middling phone. */
const CPU_SLOWDOWN = 4;
/**
 * With ten to an answer, the feed has to ask ten times. The label in BUSY names this number as
 * well.
 */
const CARDS = 100;
const CHUNK = 10;
/** A brisk thumb, in px a second. */
const SPEED = 5_000;
/**
 * At SPEED this takes about 8.8 s.
 */
const SCROLL_PX = 44_000; // as far as both pages go

/** The town has fewer people than the feed can show: some appear several times, under ids of their own. */
async function crowd(page: Page): Promise<void> {
  // The people from the server's last answer to a restart, and how many cards were given out
  // since. The listing has to begin with a restart, as later chunks are made from these people
  // alone.
  let people: UserRecord[] = [];
  let given = 0;
  await page.route(/\/users-listing\/\?.*type=standard/, async (route) => {
    if (/restart=1/.test(route.request().url())) {
      // Only a restart reaches the server; the other chunks are answered right here.
      people = (await (await route.fetch()).json()).users;
      given = 0;
    }
    // The last chunk holds just what is left, and after 100 cards the answer is an empty list.
    const users = Array.from({ length: Math.min(CHUNK, CARDS - given) }, (_, index) => {
      const place = given + index;
      // With 12 people, places 0 to 11 are the people themselves. Place 25 is people[1] again,
      // with the id 10025 and 25 added to the nick. The ids from 10,000 on must stay clear of real
      // ones.
      const user = people[place % people.length];
      return place < people.length ? user : { ...user, id: 10_000 + place, nick: `${user.nick}${place}` };
    });
    given += users.length;
    await route.fulfill({ json: { users, counter: CARDS } });
  });
}

async function openFeed(browser: Browser, town: Servers): Promise<Page> {
  town.control.reset();
  // Opens another route first, so that crowd already answers when the feed asks for its first
  // people.
  const page = await openPerson(browser, town, 'ola', { route: 'empty' });
  await crowd(page);
  await page.goto('/start-tabs');
  await page.locator('user-card').first().waitFor();
  const content = page.locator('card-list ion-content').first();
  // The feed loads more only as one nears its end, so this goes there until all cards exist. It
  // ends by their number alone, so CARDS must not exceed what crowd gives out.
  while ((await page.locator('card-list:first-child user-card').count()) < CARDS) {
    await content.evaluate((list) => (list as unknown as { scrollToBottom(): Promise<void> }).scrollToBottom());
    await page.waitForTimeout(50);
  }
  // The measured scroll goes downwards and needs the whole way before it.
  await content.evaluate((list) => (list as unknown as { scrollToTop(): Promise<void> }).scrollToTop());
  return page;
}

/** The same pictures and texts in the same places, written as one would write a single page by hand. */
async function openPlainPage(browser: Browser, town: Servers): Promise<Page> {
  // The app's own feed is opened first and read out, so that both sides show the same people.
  const page = await openFeed(browser, town);
  const cards = await page.locator('card-list:first-child user-card').evaluateAll((all) =>
    all.map((card) => ({
      pictures: [...card.querySelectorAll('img')].map((picture) => picture.src),
      texts: [...card.querySelectorAll('.nick, .presence, .line span, .video span')].map((text) => text.textContent.trim()),
    })),
  );
  // Quotes are replaced as well, because the picture addresses stand inside attributes. An
  // ampersand becomes the numeric reference to character 38.
  const escape = (text: string) => text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);
  await page.unrouteAll();
  // Answered under the app's own address, without a file on the server. The navigation there also
  // ends the app in this tab, so that none of its scripts run during the scroll.
  await page.route('**/plain', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<!doctype html><meta name="viewport" content="width=device-width"><style>
        body { margin: 0; padding: 12px 15px; font: 16px system-ui }
        article { position: relative; margin-bottom: 18px; overflow: hidden; border-radius: 22px; box-shadow: 0 2px 12px #0002 }
        img { display: block; width: 100%; height: 300px; object-fit: cover }
        img + img { position: absolute; top: 256px; left: 16px; width: 72px; height: 72px; border-radius: 50% }
        p { height: 26px; margin: 0; padding: 4px 16px }
      </style>${cards
        .map(({ pictures, texts }) => {
          const images = pictures.map((source) => `<img loading="lazy" alt="" src="${escape(source)}">`);
          return `<article>${images.join('')}${texts.map((text) => `<p>${escape(text)}</p>`).join('')}</article>`;
        })
        .join('')}`,
    }),
  );
  await page.goto('/plain');
  return page;
}

async function scroll(page: Page): Promise<Record<string, number>> {
  try {
    const tools = await page.context().newCDPSession(page);
    await page.waitForTimeout(1_000);
    await tools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
    await tools.send('Performance.enable');
    // The metric is a running total in seconds, so only the difference of two readings says
    // something. If it grows by 2.2 in a scroll of 8.8 s, the figure is 250 ms a second.
    const busy = async () => (await tools.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value;
    const drawn = await countDrawn(tools);
    const before = await busy();
    const begin = performance.now();
    // By wheel: on a page that emulates a phone, a finger's gesture moves nothing.
    await tools.send('Input.synthesizeScrollGesture', { x: 200, y: 600, yDistance: -SCROLL_PX, speed: SPEED, gestureSourceType: 'mouse' });
    const seconds = (performance.now() - begin) / 1_000;
    // The busy time is read first, so that ending the trace does not add to it.
    return { [BUSY]: (((await busy()) - before) * 1_000) / seconds, [DRAWN]: (await drawn()) / seconds };
  } finally {
    await page.context().close();
  }
}

/** What the eye sees: while one scrolls, the compositor draws by itself, however busy the main thread is. */
async function countDrawn(tools: CDPSession): Promise<() => Promise<number>> {
  let count = 0;
  // Events arrive in batches, so the listener has to be there before the trace starts and adds up
  // over all of them.
  tools.on('Tracing.dataCollected', ({ value }) => (count += value.filter(({ name }) => name === 'DrawFrame').length));
  // Leaves out all other categories, so that tracing itself costs little.
  await tools.send('Tracing.start', { traceConfig: { excludedCategories: ['*'], includedCategories: ['disabled-by-default-devtools.timeline.frame'] } });
  return async () => {
    // Listens before it asks for the end, so as not to miss the event. The last batches may come
    // only after the request, which is why the count is read once the trace is complete.
    const complete = new Promise((resolve) => tools.once('Tracing.tracingComplete', resolve));
    await tools.send('Tracing.end');
    await complete;
    return count;
  };
}

export const feedScrolling = (browser: Browser, town: Servers): Contest => ({
  figures: { [BUSY]: { unit: 'ms', timesTheOther: 1.5 }, [DRAWN]: { unit: 'pictures' } },
  sides: {
    Drovo: async () => scroll(await openFeed(browser, town)),
    'Plain page': async () => scroll(await openPlainPage(browser, town)),
  },
});

export const presenceOnCards = (browser: Browser, town: Servers): Contest => ({
  figures: { [PRESENCE]: { unit: 'ms' } },
  sides: {
    Drovo: async () => {
      const page = await openFeed(browser, town);
      try {
        const tools = await page.context().newCDPSession(page);
        await tools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
        const card = page.locator('user-card').first();
        // From "user-card-17" this takes 17, the id that the event has to carry.
        const id = Number((await card.getAttribute('id'))!.replace('user-card-', ''));
        const changed = card.evaluate(
          (element) =>
            new Promise<number>((resolve) => {
              const look = () => element.querySelector('.presence.taken') && resolve(Date.now());
              // Attributes are watched, too, since a presence may change by class alone. The card
              // is looked at only after a change, so one already taken would not answer at once.
              new MutationObserver(look).observe(element, { attributes: true, childList: true, characterData: true, subtree: true });
            }),
        );
        // Time for the observer to be in place before the event is sent.
        await page.waitForTimeout(300);
        // Both ends are read with Date.now, here and in the page, which run on the same machine;
        // performance.now would count from different starts.
        const sent = Date.now();
        town.control.emit('ola', 'user-status-change', { user1: id, user2: id, status: 'taken' });
        return { [PRESENCE]: (await changed) - sent };
      } finally {
        await page.context().close();
      }
    },
  },
});

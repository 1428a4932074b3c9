// How soon a chat message is on the other screen, against two pages without a framework, and how soon a long conversation opens.
import type { Browser, Page } from '@playwright/test';
import { openPerson } from '../e2e/support/people.ts';
import type { Servers } from '../scripts/servers.ts';
import type { Contest } from './contest.ts';

/**
 * The text is also the key under which a run answers its figure, and measure looks samples up by
 * it, so both places use the constant.
 */
const ARRIVAL = 'From Send until the other browser shows the message';
const OPENING = 'From the tap in the chat list until the newest message is shown';

/** Runs in the page: the time at which the text is painted, on the clock that all pages of this machine share. */
function painted(text: string): Promise<number> {
  // Looks only when the page changes, so the text must be new to it: one that was there before
  // would count at the next unrelated change.
  return new Promise((resolve) => {
    const watch = new MutationObserver(() => {
      if (!document.body.textContent.includes(text)) return;
      watch.disconnect();
      // The animation frame comes just before painting and the timeout after it, which puts the
      // reading behind the paint. Adding timeOrigin makes it absolute: a page begun at 1,000,000
      // that reads 250 answers 1,000,250.
      requestAnimationFrame(() => setTimeout(() => resolve(performance.timeOrigin + performance.now())));
    });
    watch.observe(document.body, { childList: true, characterData: true, subtree: true });
  });
}

/** Runs in the page. */
function tap(selector: string): number {
  // Read before the click, so that what the handlers do at once is counted.
  const begin = performance.timeOrigin + performance.now();
  document.querySelector<HTMLElement>(selector)!.click();
  return begin;
}

async function openConversation(page: Page, nick: string): Promise<void> {
  await page.locator('start-header').getByRole('button', { name: 'Chat' }).click();
  await page.locator('messenger-history .list-row', { hasText: nick }).locator('.open').click();
  // An open conversation counts as ready only with a message in it, so there has to be one
  // beforehand.
  await page.locator('message-row').first().waitFor();
}

/** The same steps written by hand: post, announce, show. */
async function openBarePage(browser: Browser, town: Servers, nick: string, other: string): Promise<Page> {
  const page = await (await browser.newContext({ viewport: { width: 430, height: 932 } })).newPage();
  // A real document of the app's server: one that is made up may not open sockets on this machine.
  await page.goto(`${town.url}/environment.js`);
  // Replaces the content but keeps the address, and with it the origin from which the sockets are
  // opened.
  await page.setContent('<!doctype html><input><button>Send</button><ol></ol>');
  const { token, id } = town.control.signIn(nick);
  const { rest, messenger } = town.ports;
  // Resolves at the answer to the login, so the page is handed out only when its socket is signed
  // in. The button's handler is in place by then, as it is set in the same go.
  await page.evaluate(({ token, id, messages, address }) => new Promise<void>((resolve) => {
    const socket = new WebSocket(address);
    const show = (text: string) => document.querySelector('ol')!.append(Object.assign(document.createElement('li'), { textContent: text }));
    socket.onmessage = ({ data }) => {
      const frame = JSON.parse(data);
      // The server speaks first: the login waits for its "connected".
      if (frame.type === 'connected') socket.send(JSON.stringify({ type: 'login', deviceId: 'bare', token, name: id }));
      if (frame.type === 'login') resolve();
      if (frame.type === 'send-message') show(frame.data.message);
    };
    document.querySelector('button')!.onclick = async () => {
      const content = document.querySelector('input')!.value;
      // The sender sees the text at once, but the other page hears of it only after the post has
      // been answered, because the socket passes on the record that the server made. The arrival
      // time thus includes that round trip.
      show(content);
      const headers = { 'Content-Type': 'application/json', 'Authorization': `Bearer ${token}` };
      const { chat } = await (await fetch(messages, { method: 'POST', headers, body: JSON.stringify({ content }) })).json();
      socket.send(JSON.stringify({ type: 'send-message', data: chat }));
    };
  }), { token, id, messages: `http://localhost:${rest}/api/chat/message/${town.control.signIn(other).id}`, address: `ws://localhost:${messenger}` });
  return page;
}

export function messageArrival(browser: Browser, town: Servers): Contest {
  // Holds the promise, not the pages, so that the first run of either side opens all four and
  // later runs share them. The warm-up in measure bears that cost.
  let pages: Promise<Record<'ola' | 'bartek' | 'zoe' | 'kenji', Page>> | undefined;
  const open = async () => {
    town.control.reset();
    town.control.conversation('ola', 'bartek', 3);
    const [ola, bartek] = await Promise.all(['ola', 'bartek'].map((nick) => openPerson(browser, town, nick, { route: 'start-tabs' })));
    await Promise.all([openConversation(ola, 'bartek'), openConversation(bartek, 'ola')]);
    return { ola, bartek, zoe: await openBarePage(browser, town, 'zoe', 'kenji'), kenji: await openBarePage(browser, town, 'kenji', 'zoe') };
  };
  // Counts across both sides and all runs. The pages stay open, so a repeated text would be found
  // among the older messages.
  let count = 0;
  const send = async (from: Page, to: Page, field: string, button: string) => {
    // The full stop matters, as painted looks for a part of the page's text: "Number 1" would also
    // be found in "Number 10.", but "Number 1." is not.
    const text = `Number ${++count}.`;
    // Starts to watch before anything is sent and is awaited only at the end, or a quick arrival
    // could be missed.
    const shown = to.evaluate(painted, text);
    await from.locator(field).fill(text);
    // What typing sets off in the page is over before the clock starts.
    await from.waitForTimeout(100);
    const begin = await from.evaluate(tap, button);
    return { [ARRIVAL]: (await shown) - begin };
  };
  return {
    runs: 50,
    figures: { [ARRIVAL]: { unit: 'ms', timesTheOther: 2 } },
    sides: {
      Drovo: async () => {
        const { ola, bartek } = await (pages ??= open());
        return send(ola, bartek, '#chatinput', '#SendMessageButtonTappable');
      },
      'Bare pages': async () => {
        const { zoe, kenji } = await (pages ??= open());
        return send(zoe, kenji, 'input', 'button');
      },
    },
  };
}

export function longConversation(browser: Browser, town: Servers): Contest {
  // One page serves both conversations and all runs, so each run has to lead back to the list.
  let opened: Promise<Page> | undefined;
  const openList = async () => {
    town.control.reset();
    town.control.conversation('ola', 'bartek', 5_000, 100);
    town.control.conversation('ola', 'zoe', 50, 3);
    const page = await openPerson(browser, town, 'ola', { route: 'start-tabs' });
    await page.locator('start-header').getByRole('button', { name: 'Chat' }).click();
    // Counted from 0, so this waits for the second row: both conversations are listed.
    await page.locator('messenger-history .list-row').nth(1).waitFor();
    return page;
  };
  const open = async (nick: string, newest: string) => {
    const page = await (opened ??= openList());
    const row = page.locator('messenger-history .list-row', { hasText: nick }).locator('.open');
    // The row is found by Playwright, but tap takes a plain selector inside the page. The passing
    // id joins the two and is removed after the run, so that it never marks two rows.
    await row.evaluate((button) => button.id = 'next');
    // The list beneath names the newest message, too.
    const shown = page.evaluate((text) => new Promise<number>((resolve) => {
      const watch = new MutationObserver(() => {
        // Only the last row counts. While there is none, the text is undefined and the watch goes
        // on.
        if (![...document.querySelectorAll('message-row')].at(-1)?.textContent.includes(text)) return;
        watch.disconnect();
        requestAnimationFrame(() => setTimeout(() => resolve(performance.timeOrigin + performance.now())));
      });
      watch.observe(document.body, { childList: true, characterData: true, subtree: true });
    }), newest);
    const begin = await page.evaluate(tap, '#next');
    const end = await shown;
    await row.evaluate((button) => button.removeAttribute('id'));
    await page.waitForTimeout(500);
    await page.locator('messenger-content .back').click();
    // The old conversation has to be gone before the next opens, since its rows would be looked
    // at, too.
    await page.locator('messenger-content').waitFor({ state: 'detached' });
    await page.waitForTimeout(200);
    return { [OPENING]: end - begin };
  };
  return {
    figures: { [OPENING]: { unit: 'ms', timesTheOther: 1.2 } },
    sides: { '5,000 messages': () => open('bartek', 'Message 5000'), '50 messages': () => open('zoe', 'Message 50') },
  };
}

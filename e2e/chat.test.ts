/*
 * Drives the messenger with two signed-in pages at a time, mostly ola and bartek, and checks on
 * one page what the other one did. `write` enters a conversation from a feed card, `open` from the
 * chat list, and `send` types and sends in whichever conversation is open. The locators are built
 * once and looked up anew at every use, so one constant follows the page as rows come and go.
 * `servers.control` prepares conversations and makes requests fail or lag; this has to happen
 * before the step that it should affect. Offers, calls, jobs and pictures start from an open
 * conversation.
 */
import type { Page } from '@playwright/test';
import { expect, expectGone, tapsApart, test } from './support/test.ts';

/** Opens the conversation from the other user's card in the start feed. */
async function write(page: Page, nick: string): Promise<void> {
  // The exact name keeps out nicks that merely contain this one. The feed may show the same person
  // more than once, and a click needs a single match, hence the first card.
  const card = page.locator('user-card').filter({ has: page.getByRole('button', { name: nick, exact: true }) }).first();
  await card.getByRole('button', { name: 'Chat', exact: true }).click();
  await expect(field(page)).toBeVisible();
}

/** Opens it from the chat list. */
async function open(page: Page, nick: string): Promise<void> {
  await chats(page).click();
  await page.locator('messenger-history .list-row').filter({ hasText: nick }).locator('.open').click();
  // The tap is not the end of it: waiting for the nick makes sure that the right conversation is
  // there before a caller writes or counts bubbles.
  await expect(page.locator('messenger-content')).toContainText(nick);
}

const field = (page: Page) => page.getByRole('textbox', { name: 'Message' });

async function send(page: Page, text: string): Promise<void> {
  // `fill` sets the whole text at once, so a line break in it is no press of Enter, and whatever
  // stood in the field is replaced.
  await field(page).fill(text);
  await page.getByRole('button', { name: 'Send', exact: true }).click();
}

/**
 * Compared with a single string, this locator must match exactly one bubble; compared with an
 * array, number and order must fit as well. The tests below find duplicates and swapped messages
 * that way.
 */
const bubbles = (page: Page) => page.locator('message-row message-text');
/**
 * The name is deliberately not exact: the button also holds the number of unread messages, which
 * the tests read from its text.
 */
const chats = (page: Page) => page.locator('start-header').getByRole('button', { name: 'Chat' });

test('ola writes to bartek, who finds her message unread and reads what she wrote', async ({ person, servers }) => {
  servers.control.additions(false);
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  await write(ola, 'bartek');
  // The tags have to show up as plain characters, while the address on the second line has to
  // become the page's one link. If the tags were taken as markup, the text of the bubble would
  // lack them and the comparison below would fail.
  const text = '<b>hi</b>\nhttps://example.org';
  await send(ola, text);
  await expect(bubbles(ola)).toHaveText(text);
  await expect(ola.getByRole('link')).toHaveAttribute('href', 'https://example.org');
  await expect(field(ola)).toBeFocused();

  await expect(chats(bartek)).toContainText('1');
  await chats(bartek).click();
  // Looked up again at each use, so after Bartek has gone back to the list the same constant shows
  // the row's new state.
  const row = bartek.locator('messenger-history .list-row').first();
  await expect(row).toContainText('ola');
  await expect(row.getByRole('img', { name: 'Unread' })).toBeVisible();
  // Only this backend tells at once what was read.
  servers.control.additions(true);
  await row.getByRole('button', { name: /hi/ }).click();
  await expect(bubbles(bartek)).toHaveText(text);
  // When the minute changes in between, the message before keeps its sign.
  const read = ola.locator('message-row').last().getByRole('img', { name: 'Read', exact: true });
  // `read` means the last row at the moment of asking. It is visible for the first message, gone
  // as soon as "And this?" is the last one, and back once that has been read. The exact name keeps
  // "Unread" from matching.
  await expect(read).toBeVisible();

  // What comes while her profile lies over it waits until he is back.
  await bartek.locator('messenger-content').getByRole('button', { name: 'ola', exact: true }).click();
  await expect(bartek.locator('user-profile')).toContainText('ola');
  await send(ola, 'And this?');
  // Waiting until the message is in Bartek's list gives the next line its meaning: without it, the
  // sign could be missing simply because nothing had reached him yet.
  await expect(bartek.locator('messenger-history .list-row.the-new-one')).toContainText('And this?');
  await expect(read).toHaveCount(0);
  // Going back closes only the profile; the conversation beneath it is in front again, and that
  // alone has to mark the waiting message as read.
  await bartek.goBack();
  await expect(read).toBeVisible();

  await bartek.getByRole('button', { name: 'Back' }).last().click();
  await expect(row.getByRole('img', { name: 'Unread' })).toHaveCount(0);
  await tapsApart(bartek);
  await bartek.getByRole('button', { name: 'Back' }).last().click();
  await expect(chats(bartek)).not.toContainText('1');
});

test('Of the files that a weak network loses at the start, each comes later: the first tap on "Chat" counts, and the message goes out', async ({ person, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/);
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  // The messenger's side in the page, and its worker.
  const lost = new Set<string>();
  // The first request for each script that mentions the worker is aborted, and a later one for the
  // same address goes through. No `await` stands between the look into `lost` and the entry, so
  // two requests at once cannot both be dropped. The page was already loaded when this was set up,
  // so it takes the reload below to have an effect.
  await ola.route('**/*.js', async (route) => {
    const url = route.request().url();
    const program = await (await route.fetch()).text();
    if (lost.has(url) || !program.includes('synchronization-worker')) return route.continue();
    lost.add(url);
    return route.abort();
  });
  await ola.reload();
  await write(ola, 'bartek');
  await send(ola, 'Can you hear me?');
  await expect(chats(bartek)).toContainText('1');
  // Guards the test itself: if the searched text no longer appeared in the scripts, nothing would
  // be lost and all steps above would pass without showing anything.
  expect(lost.size).toBe(2);
});

test('what lies over the feed closes from the top down, and somebody without a mouse is back where they were', async ({ person }) => {
  const ola = await person('ola');
  const card = ola.locator('user-card').filter({ has: ola.getByRole('button', { name: 'bartek', exact: true }) }).first();
  const chat = card.getByRole('button', { name: 'Chat', exact: true });
  const [conversation, profile, sheet] = [ola.locator('messenger-content'), ola.locator('user-profile'), ola.locator('app-sheet')];
  await chat.click();
  await conversation.getByRole('button', { name: 'bartek' }).click();
  await profile.getByRole('button', { name: 'Options' }).click();
  await expect(sheet.getByRole('button', { name: 'Block user' })).toBeVisible();
  // Each pair names what one step back closes and what must then be in front: first the sheet,
  // then the profile, then the conversation, until the card's button is left. A step that closed
  // two layers would fail at `left`.
  for (const [closed, left] of [[sheet, profile], [profile, conversation], [conversation, chat]] as const) {
    await ola.goBack();
    await expectGone(closed);
    await expect(left).toBeVisible();
  }

  // Focus has to return to the very button that opened the conversation, or the Enter on the next
  // line would press something else.
  await expect(chat).toBeFocused();
  await ola.keyboard.press('Enter');
  await expect(field(ola)).toBeVisible();
  // The number of Tab presses up to the field is left open, but after each one the focus must
  // still be inside the conversation. If it slips into the feed beneath, the test fails right
  // there instead of tabbing on.
  while (!await field(ola).evaluate((element) => element === document.activeElement)) {
    await ola.keyboard.press('Tab');
    expect(await ola.evaluate(() => !!document.activeElement!.closest('messenger-content')), 'only the conversation has the keyboard').toBe(true);
  }
  await ola.keyboard.type('Hello');
  // The single Tab that follows has to land on this button, so it must be there before the key is
  // pressed.
  await expect(conversation.getByRole('button', { name: 'Send', exact: true })).toBeVisible();
  await ola.keyboard.press('Tab');
  await ola.keyboard.press('Enter');
  await expect(bubbles(ola)).toHaveText('Hello');
  await ola.keyboard.press('Escape');
  await expectGone(conversation);
  await expect(chat).toBeFocused();
});

test('a long conversation comes page by page and in order, and what is being read stays in its place', async ({ person, servers }) => {
  const ola = await person('ola');
  servers.control.conversation('ola', 'bartek', 45, 3);
  await write(ola, 'bartek');
  const list = ola.locator('#chatScrollContent');
  await expect(bubbles(ola).last()).toHaveText('Message 45');
  await expect(bubbles(ola).last()).toBeInViewport();
  // The number in the topmost bubble tells how far back the list reaches: "Message 26" gives 26,
  // and 1 means that all is loaded.
  const loaded = async () => Number((await bubbles(ola).first().textContent())!.replace(/\D/g, ''));

  // Each round brings the oldest loaded message into view, which has to fetch older ones, and then
  // compares its height on the screen. The row is found by its exact text and not by position,
  // because older messages are put in before it, and "Message 1" would otherwise match "Message
  // 10", too.
  while (await loaded() > 1) {
    const first = await loaded();
    const row = bubbles(ola).getByText(`Message ${first}`, { exact: true });
    await row.scrollIntoViewIfNeeded();
    const before = (await row.boundingBox())!.y;
    await expect.poll(loaded).toBeLessThan(first);
    // Polled, since the list may take a moment to settle after the older rows are in. Less than
    // three pixels of shift counts as staying in place.
    await expect.poll(async () => Math.abs((await row.boundingBox())!.y - before)).toBeLessThan(3);
  }
  await expect(bubbles(ola)).toHaveText(Array.from({ length: 45 }, (_, index) => `Message ${index + 1}`));
  await expect(list.locator('h2')).toHaveCount(3);
});

test.describe(() => {
  // Holds for both tests in this block, where lost connections and refused requests are part of
  // the plan.
  test.use({ expectedErrors: [/ERR_INTERNET_DISCONNECTED|ERR_FAILED|WebSocket|503/] });

  test('what is written without a network arrives once and in order; what is refused can be tried again', async ({ person, servers }) => {
    servers.control.conversation('ola', 'bartek', 1);
    const [ola, bartek] = [await person('ola'), await person('bartek')];
    // Both conversations are open before the network goes, so that Bartek's page shows arrivals
    // directly and Ola needs to load nothing while offline.
    await Promise.all([open(ola, 'bartek'), open(bartek, 'ola')]);
    await ola.context().setOffline(true);
    await send(ola, 'one');
    await send(ola, 'two');
    // Two signs prove that both messages are waiting. Going online earlier could let the first one
    // out alone, and the order would not be tested.
    await expect(ola.getByRole('img', { name: 'Sending' })).toHaveCount(2);
    await ola.context().setOffline(false);
    await expect(bubbles(bartek)).toHaveText(['Message 1', 'one', 'two']);
    await expect(ola.getByRole('img', { name: 'Sending' })).toHaveCount(0);

    // The path ends in the receiver's id, so only messages to Bartek are refused. The steps below
    // count on the second try getting through.
    servers.control.refuse(`/chat/message/${servers.control.signIn('bartek').id}`);
    await send(ola, 'three');
    await ola.getByRole('button', { name: /Not sent/ }).click();
    await expect(bubbles(bartek)).toHaveText(['Message 1', 'one', 'two', 'three']);
    await expect(bubbles(ola)).toHaveText(['Message 1', 'one', 'two', 'three']);
  });

  test('a message that is on its way when the page is reloaded arrives once', async ({ person, servers }) => {
    servers.control.conversation('ola', 'bartek', 1);
    const [ola, bartek] = [await person('ola'), await person('bartek')];
    await Promise.all([open(ola, 'bartek'), open(bartek, 'ola')]);
    // The answer is held back for three seconds, which leaves room to reload while the message
    // still shows "Sending".
    servers.control.delay(`/chat/message/${servers.control.signIn('bartek').id}`, 3_000);
    await send(ola, 'Still there?');
    await expect(ola.getByRole('img', { name: 'Sending' })).toBeVisible();
    await ola.reload();
    await expect(bubbles(bartek)).toHaveText(['Message 1', 'Still there?']);
    // Longer than the delay of three seconds, so a second copy from the request before the reload
    // would have arrived by now. The check above passes at the first match and could not notice
    // it.
    await bartek.waitForTimeout(3_500);
    await expect(bubbles(bartek)).toHaveText(['Message 1', 'Still there?']);
    await open(ola, 'bartek');
    await expect(bubbles(ola)).toHaveText(['Message 1', 'Still there?']);
  });
});

test('a tapped notice opens the conversation that it is about', async ({ person, servers }) => {
  servers.control.conversation('ola', 'bartek', 1);
  const bartek = await person('bartek');
  const senderId = servers.control.signIn('ola').id;
  const notice = { title: 'ola', message: 'Hello?', additionalData: { extras: { type: 'chat-message', module: 'chat', senderId } } };
  // Only who is connected already hears of it.
  await expect(async () => {
    // Pushed anew in each attempt, because one sent before Bartek is connected is lost. The short
    // limit on the click ends a futile attempt after two seconds.
    servers.control.push('bartek', notice);
    await bartek.getByRole('button', { name: 'Hello?' }).click({ timeout: 2_000 });
  }).toPass();
  await expect(bubbles(bartek)).toHaveText(['Message 1']);
});

test('neither ida nor bartek, who blocked her, can write to the other', async ({ person, servers }) => {
  const [ida, bartek] = [await person('ida'), await person('bartek')];
  // Gives both of them a row in the chat list; without it `open` would find nothing to tap.
  servers.control.conversation('ida', 'bartek', 2);
  for (const [page, nick] of [[ida, 'bartek'], [bartek, 'ida']] as const) {
    await open(page, nick);
    // Comes before the count on purpose: a field that has not been drawn yet would also count as
    // zero.
    await expect(page.getByText('Chat disabled')).toBeVisible();
    await expect(field(page)).toHaveCount(0);
  }
});

async function offer(page: Page, kind: string, amount: string): Promise<void> {
  await page.getByRole('button', { name: 'Make a deal' }).click();
  const sheet = page.locator('make-deal');
  // Nothing is chosen yet, so an offer without kind and amount must not be sendable.
  await expect(sheet.getByRole('button', { name: 'Send' })).toBeDisabled();
  await sheet.getByRole('button', { name: kind }).click();
  await sheet.getByRole('textbox').pressSequentially(amount);
  await sheet.getByRole('button', { name: 'Send' }).click();
  // Returning only when the sheet is gone lets the caller make the next offer at once without
  // meeting the old sheet.
  await expect(sheet).toHaveCount(0);
}

test('bartek accepts the newer of two offers, and ola calls him at its price', async ({ person, servers }) => {
  servers.control.additions(false);
  servers.control.conversation('ola', 'bartek', 1);
  // Each reads on a clock of their own how long an offer holds.
  const [ola, bartek] = [await person('ola'), await person('bartek', { context: { timezoneId: 'Asia/Tokyo' } })];
  await Promise.all([open(ola, 'bartek'), open(bartek, 'ola')]);
  await offer(ola, 'Drovo NOW', '50');
  await expect(bartek.getByRole('button', { name: 'Accept' })).toBeVisible();
  await offer(ola, 'Video connection', '12');
  const newer = bartek.locator('message-row').filter({ hasText: '$ 12/h' });
  // The remaining time must read fourteen minutes and some seconds although the two browsers are
  // in different time zones. Taking the end of the offer for local time would put it hours off.
  await expect(newer).toContainText('Valid for : 14:');
  await expect(bartek.getByRole('button', { name: 'Accept' })).toHaveCount(1);
  await newer.getByRole('button', { name: 'Accept' }).click();
  // The offer is per hour and the call is priced per minute: 12 / 60 = 0.20.
  await expect(ola.locator('waiting-connection')).toContainText('$0.20');
  await expect(ola.locator('messenger-content')).toContainText('User has accepted a price negotiation');
  await bartek.locator('incoming-connection').getByRole('button', { name: 'Accept' }).click();
  for (const page of [ola, bartek]) await expect(page.locator('call-screen')).toContainText('0.20');
  // Counts the frames played, so a video element that is there but stays black does not pass.
  const frames = () => ola.locator('#remoteVideo').evaluate((video: HTMLVideoElement) => video.getVideoPlaybackQuality().totalVideoFrames);
  await expect.poll(frames).toBeGreaterThan(0);
});

test('bartek declines an offer and accepts the next one: the job begins at its price', async ({ person, servers }) => {
  servers.control.additions(false);
  servers.control.conversation('ola', 'bartek', 1);
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  await Promise.all([open(ola, 'bartek'), open(bartek, 'ola')]);
  await offer(ola, 'Drovo NOW', '120');
  await bartek.getByRole('button', { name: 'Cancel' }).click();
  await expect(ola.locator('messenger-content')).toContainText('User canceled a price negotiation');
  // With the declined offer's button gone, the next "Accept" can only belong to the second offer.
  await expect(bartek.getByRole('button', { name: 'Accept' })).toHaveCount(0);
  await offer(ola, 'Drovo NOW', '360');
  await bartek.getByRole('button', { name: 'Accept' }).click();
  await bartek.getByRole('button', { name: 'Start', exact: true }).click();
  // 360 an hour is 0.10 a second, so the digits of the seconds return in the amount: 00:07 goes
  // with $ 0.70 and 00:12 with $ 1.20. The two groups catch the digits and are demanded again
  // behind the dollar sign. 00:00 is shut out, as a clock that stands still would fit it.
  for (const page of [ola, bartek]) await expect(page.locator('job-clock')).toContainText(/00:(?!00)(\d)(\d)\s*\$ \1\.\2[0]/, { timeout: 20_000 });
});

test('a picture goes out after a yes alone, also later, and whoever removes it takes it from both', async ({ person, servers }) => {
  servers.control.additions(false);
  servers.control.conversation('ola', 'bartek', 1);
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  await Promise.all([open(ola, 'bartek'), open(bartek, 'ola')]);
  const pick = async (answer: string) => {
    // Waiting starts before the click and is awaited after it; the other way round, the event
    // could be over before anybody listens.
    const chooser = ola.waitForEvent('filechooser');
    await ola.locator('#ChatFooter').getByRole('button', { name: 'Gallery' }).click();
    await (await chooser).setFiles('backend/media/photos/atelier-day.jpg');
    await ola.locator('modal-photo-preview').getByRole('button', { name: answer }).click();
    await expect(ola.locator('modal-photo-preview')).toHaveCount(0);
  };
  await pick('Cancel');
  // Each locator has to find a single picture when it is checked for visibility, so one that went
  // out despite "Cancel" would make the later checks fail.
  const pictures = [ola, bartek].map((page) => page.locator('chat-picture'));
  // Without a network it waits, also for the app's next start.
  await ola.context().setOffline(true);
  await pick('Select');
  const retry = ola.getByRole('button', { name: /Not sent/ });
  await expect(retry).toBeVisible();
  await ola.context().setOffline(false);
  await ola.reload();
  await open(ola, 'bartek');
  // The picture must still be there after the reload although it has never been sent; only then is
  // it tried again.
  await expect(pictures[0]!.locator('img')).toBeVisible();
  await retry.click();
  for (const picture of pictures) await expect(picture.locator('img')).toBeVisible();
  await bartek.getByRole('button', { name: 'Back' }).last().click();
  const row = bartek.locator('messenger-history .list-row').first();
  await expect(row).toContainText('Picture');
  await row.locator('.open').click();
  // Ola sent it and Bartek deletes it, and it has to vanish on both pages.
  await pictures[1]!.getByRole('button', { name: 'Delete' }).click();
  for (const picture of pictures) await expect(picture).toHaveCount(0);
  await bartek.getByRole('button', { name: 'Back' }).last().click();
  // With the picture gone, the list falls back to the message before it.
  await expect(row).toContainText('Message 1');
});

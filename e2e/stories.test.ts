/*
 * Plays promo stories in a real browser and checks both what the players show and what the server
 * holds. Each test opens the app as one person of a town, clicks through it by roles and names,
 * and reads progress from the widths of the bars. The first and last tests then ask the REST
 * service for bartek's stories, since a bar or a pressed button says nothing about what was
 * stored. Steps wait by polling, as playback and the server's answers go on while the test runs.
 */
import type { Locator, Page } from '@playwright/test';
import type { PromoStory } from '../contract/records.ts';
import type { Servers } from '../scripts/servers.ts';
import { expect, test } from './support/test.ts';

/**
 * A string name matches part of a button's label, so 'bartek' also finds a button that says more
 * than the nick.
 */
const circle = (page: Page, name: string | RegExp) => page.locator('stories-row').getByRole('button', { name });
/** In per cent, how much of each story has been shown. */
const bars = (player: Locator) => player.locator('story-bars:not([inert] *) b')
  .evaluateAll((all) => all.map((bar) => Math.round(parseFloat((bar as HTMLElement).style.width))));
const next = (player: Locator) => player.getByRole('button', { name: 'Next story' });

/**
 * Signs the nick in for a token of its own and asks the server directly, so the result doesn't
 * depend on what a page has loaded.
 */
async function storiesOf({ control, ports }: Servers, nick: string): Promise<PromoStory[]> {
  const reply = await fetch(`http://localhost:${ports.rest}/en/api/my-account/promo-stories`, { headers: { Authorization: `Bearer ${control.signIn(nick).token}` } });
  return (await reply.json()).stories;
}

async function record(page: Page): Promise<void> {
  await page.getByRole('radio', { name: 'Picture' }).click();
  await page.getByRole('button', { name: 'Take a photo' }).click();
  await page.getByRole('button', { name: 'Send' }).click();
  // Waits until the dialog is gone, else the caller's next click could land on it.
  await expect(page.locator('dialog[open]')).toHaveCount(0);
}

test('time stands while ola holds a story or chooses, and goes on by itself; of two high fives one counts', async ({ person, servers }) => {
  servers.control.additions(false);
  const ola = await person('ola');
  await circle(ola, 'bartek').click();
  const player = ola.locator('promo-stories-player');
  await expect.poll(() => bars(player).then(([first]) => first)).toBeGreaterThan(0);

  // Longer than a photo takes.
  await ola.mouse.move(215, 460);
  await ola.mouse.down();
  // Read after the press, so the comparison starts from bars that should already stand.
  const held = await bars(player);
  await ola.waitForTimeout(5_500);
  expect(await bars(player)).toEqual(held);
  await ola.mouse.up();

  const highFive = player.getByRole('button', { name: 'High five' });
  await highFive.click();
  await expect(highFive).toHaveAttribute('aria-pressed', 'true');
  // The second click must add nothing: if it counted too, the first number in the last check would
  // be 3.
  await highFive.click();
  await player.getByRole('button', { name: 'Options' }).click();
  await expect(ola.locator('app-sheet')).toBeVisible();
  await ola.goBack();
  // The photo's time, and the video has to come.
  await expect.poll(() => bars(player).then(([, second]) => second), { timeout: 20_000 }).toBeGreaterThan(0);
  await player.getByRole('button', { name: 'Close' }).click();
  await expect(circle(ola, 'bartek').locator('.new')).toHaveCount(0);
  expect((await storiesOf(servers, 'bartek')).map(({ vote_counter }) => vote_counter)).toEqual([2, 0]);
});

test('bartek answers a high five with a reply that he has just written', async ({ person, servers }) => {
  servers.control.additions(false);
  const bartek = await person('bartek');
  await circle(bartek, 'Your PromoStory').click();
  await bartek.locator('my-promo-stories-player').getByRole('button', { name: 'Reactions: 1' }).click();
  // A locator is looked up anew at each use, so the row may be drawn again between the steps
  // below.
  const hers = bartek.locator('promo-stories-stats .list-row').filter({ hasText: 'zoe' });
  await expect(hers).toContainText('Reactions: 1');
  await hers.getByRole('button', { name: 'Reply' }).click();
  await bartek.getByRole('button', { name: 'Edit' }).click();
  const replies = bartek.locator('listing-fast-reply');
  await replies.getByRole('button', { name: 'Thank you!' }).click();
  const editor = bartek.locator('edit-profile-input');
  // fill replaces the whole text, so "Thank you!" becomes "Thanks!" instead of growing by it.
  await editor.getByRole('textbox').fill('Thanks!');
  await editor.getByRole('button', { name: 'Save' }).click();
  await expect(replies.getByRole('button', { name: 'Thanks!' })).toBeVisible();
  await replies.getByRole('button', { name: 'Back' }).click();
  await hers.getByRole('button', { name: 'Reply' }).click();
  await bartek.locator('popover-fast-reply').getByRole('button', { name: 'Thanks!' }).click();
  // It counts once it was sent.
  await hers.getByRole('button', { name: 'Chat' }).click();
  await expect(bartek.locator('messenger-content message-text').last()).toHaveText('Thanks!');
});

test('bartek adds two stories and deletes two, the second before the first answer is there', async ({ person, servers }) => {
  servers.control.additions(false);
  const bartek = await person('bartek');
  const player = bartek.locator('my-promo-stories-player');
  const onServer = async () => (await storiesOf(servers, 'bartek')).map(({ id }) => id);
  // Returns after the click without waiting for the server, which lets two deletions overlap
  // below.
  const deleteShown = async () => {
    await player.getByRole('button', { name: 'Options' }).click();
    await bartek.locator('app-sheet').getByRole('button', { name: 'Delete' }).click();
  };

  await circle(bartek, 'Your PromoStory').click();
  // Two stories exist at first, so the additions make three and then four. A full bar before the
  // last, as in [100, 100, 7], shows that the player has moved on to the new story.
  for (const count of [3, 4]) {
    await player.getByRole('button', { name: 'Add' }).click();
    await record(bartek);
    // It goes on with the new one.
    await expect.poll(() => bars(player).then((all) => [all.length, all.at(-2)])).toEqual([count, 100]);
  }
  // The first two of four ids are the old stories; the new ones stand behind them.
  const [first, second] = await onServer();

  // Holds each deletion request back until answer() is called. The promise stays resolved
  // afterwards, so the later deletions pass at once.
  const { promise: answered, resolve: answer } = Promise.withResolvers<void>();
  await bartek.route(/user-promo-story\/\d+$/, async (route) => {
    await answered;
    await route.continue();
  });
  // From the fourth story back to the third: both new ones get deleted, the second while the first
  // request is still held.
  await player.getByRole('button', { name: 'Previous story' }).click();
  await deleteShown();
  await next(player).click();
  await deleteShown();
  answer();
  await expect.poll(onServer).toEqual([first, second]);
  await expect.poll(() => bars(player).then(({ length }) => length)).toBe(2);

  await deleteShown();
  await deleteShown();
  await expect(player).toHaveCount(0);
  // With no story left, the same circle opens the camera instead of the player.
  await circle(bartek, 'Your PromoStory').click();
  await expect(bartek.getByRole('button', { name: 'Take a photo' }).or(bartek.getByRole('button', { name: 'Record', exact: true }))).toBeVisible();
});

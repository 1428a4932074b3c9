// What happened while one looked elsewhere: past calls, news of others, and taps on notices.
import type { Page } from '@playwright/test';
import { expect, tapsApart, test } from './support/test.ts';

// Nothing here needs more than the real server has.
test.use({ additions: false });

const centre = (page: Page) => page.locator('user-notification-history');
const calls = (page: Page) => centre(page).locator('connection-row');
const notices = (page: Page) => centre(page).locator('button.list-row');
const sheet = (page: Page) => page.locator('recall-sheet');
const bell = (page: Page) => page.locator('page-start').getByRole('button', { name: 'Notifications' });
const CALLS = 'start-tabs/tabs/all-notifications';

test('Bartek declines a call and misses another: each reads their side of it, and the dot goes once he has seen the calls', async ({ person }) => {
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  // Lets his page come to rest first, so that he can be reached when ola calls.
  await bartek.waitForLoadState('networkidle');
  const call = () => ola.locator('user-card', { hasText: 'bartek' }).first().getByRole('button', { name: /Video connection/ }).click();
  await call();
  await bartek.getByRole('button', { name: 'Decline' }).click();
  await expect(ola.locator('waiting-connection')).toContainText('Call rejected');
  // The notice of the first call has to leave her screen before she can call again.
  await expect(ola.locator('waiting-connection')).toBeHidden();
  // His messages lie over the calls meanwhile.
  await bartek.locator('ion-tab-button[tab=all-notifications]').click();
  await centre(bartek).getByRole('button', { name: 'Chat' }).click();
  await call();
  await expect(bartek.locator('incoming-connection')).toBeVisible();
  // Giving up before he answers makes the call a missed one for him and a cancelled one for her.
  await ola.getByRole('button', { name: 'Cancel', exact: true }).click();

  const dot = bartek.locator('ion-tab-button[tab=all-notifications] .dot');
  // The new row has to carry the mark, the reason and the caller's name, so the declined call does
  // not match.
  const missed = bartek.locator('connection-row.the-new-one', { hasText: 'Missed calls' }).filter({ hasText: 'ola' });
  await expect(missed).toHaveCount(1);
  await ola.goto(CALLS);
  // The latest call comes first: the cancelled second one stands above the rejected first one.
  await expect(calls(ola)).toContainText(['Canceled', 'Rejected']);
  // Long enough for a mark to fade if the covered calls counted as seen. Both the mark and the dot
  // have to be there still.
  await bartek.waitForTimeout(3_500);
  await expect(missed).toHaveCount(1);
  await expect(dot).toHaveCount(1);
  // Leaving the messages uncovers the calls; only from here on may the dot and the mark go away.
  await bartek.goBack();
  await expect(missed).toBeVisible();
  await expect(calls(bartek).filter({ hasText: 'ola' })).toContainText(['Missed calls', 'Rejected']);
  await expect(dot).toHaveCount(0);
  await expect(bartek.locator('connection-row.the-new-one')).toHaveCount(0);
});

test('Ola finds 45 past calls, each once, and gives the latest a tip and the stars that she chose last, though they are refused at first', async ({ person, servers }) => {
  servers.control.paidCalls('ola', 'bartek', 45);
  const ola = await person('ola', { route: CALLS });
  const star = (count: number) => sheet(ola).getByRole('button', { name: `Rating ${count}` });
  // Changes her mind from four to two within one opening of the sheet, so only the two may be
  // sent.
  const rate = async () => {
    await calls(ola).getByText('bartek').first().click();
    await star(4).click();
    await star(2).click();
  };
  await expect(calls(ola).first()).toContainText("1m 20sYou've spent$0.20");
  // More calls load when the last row comes into view, so each round scrolls there and waits half
  // a second at most. The count has to be exactly 45: a call loaded twice would make it larger.
  await expect(async () => {
    await calls(ola).last().scrollIntoViewIfNeeded();
    await expect(calls(ola)).toHaveCount(45, { timeout: 500 });
  }).toPass();
  const { id } = servers.control.signIn('bartek');
  // Set before she rates, so that the first attempt meets the refusal.
  servers.control.refuse(`/transaction-history/latest/stars/${id}/1000050`, { status: 'error', message: 'Not now' });
  await rate();
  // The error appears after she has left the sheet, so it must not depend on the sheet being open.
  await ola.goBack();
  await expect(ola.getByText('Not now')).toBeVisible();

  const ratings: unknown[] = [];
  // Attached after the refused attempt, so that one is not in the list. The void keeps the handler
  // from returning the new length of the array.
  ola.on('request', (request) => void (request.url().includes('/stars/') && ratings.push(request.postDataJSON())));
  await rate();
  await sheet(ola).getByRole('button', { name: 'Leave a tip for bartek' }).click();
  await ola.locator('tip-box').getByRole('textbox', { name: 'any' }).fill('2.5');
  await ola.locator('tip-box').getByRole('button', { name: 'Send' }).click();
  await expect(sheet(ola)).toContainText('bartek has received a tip from you $2.50');
  await ola.goBack();
  // A single request with the final choice; a 4 in the list would mean that the first tap was sent
  // too.
  await expect.poll(() => ratings).toEqual([{ stars: 2 }]);

  // Opened anew, the sheet has to show the stored rating and tip, and the stars can no longer be
  // changed.
  await calls(ola).getByText('bartek').first().click();
  await expect(sheet(ola)).toContainText('You ranked a Drovo');
  await expect(sheet(ola)).toContainText('$2.50');
  await expect(star(2)).toHaveAttribute('aria-pressed', 'true');
  await expect(star(5)).toBeDisabled();

  // She deletes them on another phone.
  await fetch(`http://localhost:${servers.ports.rest}/en/api/user/notification/connection-history/clear`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${servers.control.signIn('ola').token}` },
  });
  await ola.goBack();
  // The deletion happened outside this page, so she leaves the tab and returns to make the list
  // catch up.
  await ola.locator('ion-tab-button[tab=start]').click();
  await ola.locator('ion-tab-button[tab=all-notifications]').click();
  await expect(ola.getByText('No calls')).toBeVisible();
});

test('a new follower is news until bartek has looked for a moment', async ({ person }) => {
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  await bartek.waitForLoadState('networkidle');
  // An empty badge reads as '', which || turns into 0; a badge with 3 gives 3, and 4 is expected
  // after the follow.
  const before = Number(await bell(bartek).locator('count-badge').innerText() || 0);
  await ola.locator('user-card', { hasText: 'bartek' }).first().getByRole('button', { name: 'Follow' }).click();
  await expect(bell(bartek).locator('count-badge')).toHaveText(`${before + 1}`);
  await bell(bartek).click();
  const row = notices(bartek).filter({ hasText: 'Is following you' }).first();
  // Two seconds long.
  await expect(row.and(bartek.locator('.the-new-one'))).toContainText('ola');
  // The row itself stays and loses only its mark. The locator looks anew each time, so it must not
  // depend on the class.
  await expect(row).not.toHaveClass(/the-new-one/);
  // Zoe's high five waits for a look of its own.
  await expect(centre(bartek).locator('count-badge')).toHaveText(['1', '']);
});

test('Eva shows herself on the map: the notice leads ola to her, and a notice about nobody leads nowhere', async ({ person, servers }) => {
  const ola = await person('ola');
  const eva = servers.control.signIn('eva');
  const { token } = servers.control.signIn('ola');
  // Acts on the server as the person whose token is given, without a page of theirs being open.
  const ask = (method: string, path: string, authorization: string, body: object = {}) =>
    fetch(`http://localhost:${servers.ports.rest}/en/api${path}`, { method, body: JSON.stringify(body), headers: { authorization: `Bearer ${authorization}` } });
  // Ola has to have eva among her favourites before eva shows herself, as the notice goes to those
  // who follow her.
  await ask('POST', `/user/favourite/${eva.id}`, token);

  // Only who is connected already hears of it.
  await expect(async () => {
    // Sent again in each round until a banner can be tapped. The id belongs to nobody, so the tap
    // must leave her on the start page despite the coordinates.
    servers.control.push('ola', { title: 'Nobody', additionalData: { extras: { type: 'new_location_messages', id: '-3', latitude: 50, longitude: 20 } } });
    await ola.locator('info-banner button').click({ timeout: 2_000 });
  }).toPass();
  await expect(ola).toHaveURL(/start$/);
  await tapsApart(ola);

  // The Swedish format gives the form '2030-01-15 15:00:00', here in Warsaw's time. At 10:00 UTC
  // on that winter day, four hours more make 14:00 UTC, which is 15:00 there.
  const end = new Date(Date.now() + 4 * 3600_000).toLocaleString('sv-SE', { timeZone: 'Europe/Warsaw' });
  await ask('PUT', '/user/location/', eva.token, { latitude: 50.06, longitude: 19.94, valid_until: end, valid_until_with_user_timezone: end });
  await ola.locator('info-banner button', { hasText: 'Is on the map now' }).click();
  await expect(ola).toHaveURL(/maps$/);
  // Being on the map is not enough: the notice has to open the card of the person it is about.
  await expect(ola.locator('card-strip user-card')).toContainText('eva', { timeout: 15_000 });
});

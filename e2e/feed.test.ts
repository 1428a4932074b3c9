import type { Locator, Page } from '@playwright/test';
import { expect, expectGone, test } from './support/test.ts';

// Nothing here needs more than the real server has.
test.use({ additions: false });

const list = (page: Page, index = 0) => page.locator('card-list').nth(index);
const card = (page: Page, nick: string, index = 0): Locator =>
  list(page, index).locator('user-card').filter({ has: page.locator('.nick', { hasText: new RegExp(`^${nick}$`) }) });
const nicks = (page: Page, index = 0) => list(page, index).locator('user-card .nick').allTextContents();

type Scrolling = Record<'scrollToTop' | 'scrollToBottom', (ms: number) => Promise<void>>;
const scroll = (page: Page, where: keyof Scrolling) =>
  list(page).locator('ion-content').evaluate((content, to) => (content as unknown as Scrolling)[to](0), where);

/** Scrolls on until nothing more comes. */
async function toTheEnd(page: Page): Promise<void> {
  await expect(async () => {
    await scroll(page, 'scrollToBottom');
    await expect(page.locator('#CustomLoader')).toHaveCount(0, { timeout: 300 });
  }).toPass();
}

async function pullDown(page: Page): Promise<void> {
  const touch = await page.context().newCDPSession(page);
  const at = (y: number) => [{ x: 200, y }];
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(300) });
  for (let y = 310; y <= 780; y += 15) await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(y) });
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

async function chooseStatus(page: Page, status: string): Promise<void> {
  await page.locator('ion-tab-button[tab="my-profile"]').click();
  await page.locator('own-status button').click();
  await page.locator('status-panel').getByRole('button', { name: status, exact: true }).click();
}

test('ola scrolls to the end, meets everybody once, and starts again from the top', async ({ person }) => {
  const ola = await person('ola');
  await toTheEnd(ola);
  const everybody = await nicks(ola);
  expect(everybody).toHaveLength(37);
  expect(new Set(everybody).size).toBe(37);

  await scroll(ola, 'scrollToTop');
  await pullDown(ola);
  await expect.poll(() => nicks(ola).then(({ length }) => length)).toBeLessThan(37);
  expect((await nicks(ola))[0]).toBe(everybody[0]);
  await toTheEnd(ola);
  expect((await nicks(ola)).sort()).toEqual([...everybody].sort());

  await scroll(ola, 'scrollToTop');
  await ola.getByRole('tab', { name: 'Followed' }).click();
  await expect(ola.getByRole('heading', { name: 'None followed' })).toBeInViewport();
});

test('ola can call whom she sees first, also once she is invited to become a Drovante', async ({ person }) => {
  const ola = await person('ola', { width: 360, height: 800, language: 'de' });
  const invitation = ola.locator('#beADrovanteWindow');
  await invitation.evaluate((element) => Promise.all(element.getAnimations().map(({ finished }) => finished)));
  const call = (await list(ola).getByRole('button', { name: /Videoanruf/ }).first().boundingBox())!;
  expect(call.y + call.height).toBeLessThanOrEqual((await invitation.boundingBox())!.y);
});

test('ola sees at once that bartek leaves and comes back', async ({ person, servers }) => {
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  const his = card(ola, 'bartek');
  await expect(his).toContainText('ACTIVE now', { useInnerText: true });
  await expect(his.locator('.video.ready')).toContainText('$0.60/min');

  await chooseStatus(bartek, 'Inactive');
  await expect(his.locator('.video.unavailable')).toBeVisible();
  await expect(his).toContainText('Inactive');

  await chooseStatus(bartek, 'Active');
  await expect(his.locator('.video.ready')).toBeVisible();
  await chooseStatus(bartek, 'Invisible');
  await expect(his).toContainText('Inactive');
  await expect(bartek.locator('own-status button')).toHaveText('Invisible');

  await chooseStatus(bartek, 'Active');
  await expect(his.locator('.video.ready')).toBeVisible();
  await expect(his).toContainText('ACTIVE now', { useInnerText: true });

  // He opens the app after a long time.
  servers.backend.town.byNick('bartek')!.lastSeen = 0;
  await Promise.all([bartek.waitForResponse(/profile\/ping/), bartek.reload()]);
  await ola.reload();
  await expect(his.locator('.video.ready')).toBeVisible();
});

test('a card is right when somebody left between the first list and the first event', async ({ person, servers }) => {
  const ola = await person('ola');
  const { promise: connected, resolve: connect } = Promise.withResolvers<void>();
  await ola.routeWebSocket(/socket\.io/, async (socket) => {
    await connected;
    socket.connectToServer();
  });
  await ola.reload();
  await expect(card(ola, 'bartek').locator('.video.ready')).toBeVisible();
  await fetch(`http://localhost:${servers.ports.rest}/en/api/user/status/`, {
    method: 'PUT',
    headers: { Authorization: `Bearer ${servers.control.signIn('bartek').token}` },
    body: JSON.stringify({ user_status: 'offline' }),
  });
  connect();
  await expect(card(ola, 'bartek').locator('.video.unavailable')).toBeVisible();
});

test('ola follows bartek, and stops again after she was asked', async ({ person, servers }) => {
  const ola = await person('ola');
  const follow = card(ola, 'bartek').getByRole('button', { name: 'Follow' });

  servers.control.refuse('/user/favourite/2');
  await follow.click();
  await expect(ola.getByText('Unable to follow')).toBeVisible();
  await follow.click();
  await expect(ola.getByText('User followed')).toBeVisible();
  await expect(follow).toHaveCount(0);
  // Reaching for the button may have scrolled the feed, which hides its tabs until one scrolls up.
  await ola.mouse.move(200, 400);
  await ola.mouse.wheel(0, -2_000);
  await ola.getByRole('tab', { name: 'Followed' }).click();
  await expect(card(ola, 'bartek', 1)).toBeInViewport();

  await ola.locator('ion-tab-button[tab="my-account"]').click();
  await ola.getByRole('button', { name: 'Settings' }).click();
  await ola.getByRole('button', { name: 'Followed' }).click();
  const row = ola.locator('favourites-list-simple li');
  await row.getByRole('button', { name: 'Unfollow bartek' }).click();
  const question = ola.locator('page-modal-remove-from-favourites');
  await expect(question).toContainText('Do you want to unfollow bartek?');
  await question.getByText('Cancel').click();
  await expect(row).toHaveCount(1);
  await row.getByRole('button').click();
  await question.getByText('Yes, delete').click();
  await expect(ola.getByText('User has been unfollowed')).toBeVisible();
  await expect(row).toHaveCount(0);

  for (const panel of ['settings-panel', 'settings-menu']) {
    await ola.goBack();
    await expectGone(ola.locator(panel));
  }
  await ola.locator('ion-tab-button[tab="start"]').click();
  await expect(card(ola, 'bartek', 1)).toHaveCount(0);
  await expect(follow).toHaveCount(1);
});

test('bartek blocks amara on his other phone, and neither sees the other any more', async ({ person, servers }) => {
  const [bartek, amara] = [await person('bartek'), await person('amara')];
  await expect(card(bartek, 'amara')).toBeVisible();
  await expect(card(amara, 'bartek')).toBeVisible();
  const { token } = servers.control.signIn('bartek');
  const id = servers.backend.town.byNick('amara')!.id;
  await fetch(`http://localhost:${servers.ports.rest}/en/api/user/blocked/${id}`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}` },
  });
  await expect(card(bartek, 'amara')).toHaveCount(0);
  await expect(card(amara, 'bartek')).toHaveCount(0);
  const refreshed = bartek.waitForResponse(/users-listing\/\?.*standard/);
  await pullDown(bartek);
  await refreshed;
  await toTheEnd(bartek);
  expect(await nicks(bartek)).not.toContain('amara');

  await fetch(`http://localhost:${servers.ports.rest}/en/api/user/blocked/${id}`, {
    method: 'DELETE',
    headers: { Authorization: `Bearer ${token}` },
  });
  await expect(card(bartek, 'amara')).toHaveCount(1);
  await expect(card(amara, 'bartek')).toHaveCount(1);
});

test.describe('on a bad line', () => {
  test.use({ expectedErrors: [/status of 500/] });

  test('the remembered cards give way to fresh ones by themselves', async ({ person, servers }) => {
    const ola = await person('ola');
    await expect(card(ola, 'bartek').locator('.video.ready')).toBeVisible();
    await ola.waitForLoadState('networkidle');
    for (let times = 0; times < 5; times++) servers.control.fail('/users-listing/');
    await ola.reload();
    await expect(ola.getByText('We cannot establish a connection right now').first()).toBeVisible();
    await expect(card(ola, 'bartek').locator('.video.ready')).toBeVisible();
    await toTheEnd(ola);
    expect(await nicks(ola)).toHaveLength(37);
  });
});

test.describe('without a network', () => {
  test.use({ expectedErrors: [/ERR_INTERNET_DISCONNECTED/] });

  test('a refresh says so and leaves the cards where they are', async ({ person }) => {
    const ola = await person('ola');
    await expect(card(ola, 'bartek')).toBeVisible();
    const before = await nicks(ola);
    // What the app loads two seconds after its first screen is there, toasts included.
    await ola.waitForTimeout(2_500);
    await ola.waitForLoadState('networkidle');
    await ola.context().setOffline(true);
    await pullDown(ola);
    await expect(ola.getByText('We cannot establish a connection right now')).toBeVisible();
    expect(await nicks(ola)).toEqual(before);
  });

  test('ola sees who went meanwhile when the network is back', async ({ person, servers }) => {
    const [ola, bartek] = [await person('ola'), await person('bartek')];
    await expect(card(ola, 'bartek').locator('.video.ready')).toBeVisible();
    await ola.waitForLoadState('networkidle');
    await ola.context().setOffline(true);
    servers.control.dropSockets('ola');
    await chooseStatus(bartek, 'Inactive');
    await expect(bartek.locator('own-status button')).toHaveText('Inactive');
    await ola.context().setOffline(false);
    await expect(card(ola, 'bartek').locator('.video.unavailable')).toBeVisible();
  });
});

import type { Page } from '@playwright/test';
import { expect, expectGone, test } from './support/test.ts';

// Nothing here needs more than the real server has.
test.use({ additions: false });

/** Also while the profile covers it. */
const cardInFeed = (page: Page, nick: string) =>
  page.locator('card-list').first().locator('li').filter({ has: page.getByRole('button', { name: nick, exact: true, includeHidden: true }) });

/** Scrolls the start feed to somebody and opens their card. */
async function openCard(page: Page, nick: string) {
  const inFeed = cardInFeed(page, nick);
  await expect(async () => {
    if (!(await inFeed.count())) await page.locator('card-list').first().locator('li').last().scrollIntoViewIfNeeded();
    await expect(inFeed).toHaveCount(1, { timeout: 500 });
  }).toPass();
  await inFeed.locator('.nick').click();
  const card = page.locator('user-profile');
  await expect(card.getByRole('heading', { name: 'Hashtags' })).toBeVisible();
  return card;
}

test('Ola looks at Bartek and his photos, and the second time nothing has to load', async ({ person }) => {
  const [page, bartek] = [await person('ola'), await person('bartek')];
  const requests: string[] = [];
  page.on('request', (request) => requests.push(request.url()));
  const profileRequests = () => requests.filter((url) => /\/user\/profile\/2$/.test(url)).length;

  const card = await openCard(page, 'bartek');
  const call = card.getByRole('button', { name: /^Video connection \$0.60\/min/ });
  await expect(call).toHaveClass(/ready/);
  await expect(card.getByRole('heading', { level: 2 })).toHaveText(['What I Can do', 'Video', 'Gallery', 'Hashtags', 'Languages']);
  await card.getByRole('button', { name: 'Gallery 2' }).click();
  const photo = card.getByRole('button', { name: 'Gallery 2' }).locator('img');
  const small = await photo.getAttribute('src');
  await expect(page.locator('photo-slides .swiper-slide-active .behind')).toHaveAttribute('src', small!);
  await page.goBack();
  await expectGone(page.locator('photo-slides'));
  await card.getByRole('button', { name: 'Chat' }).first().click();
  await expect(page.locator('messenger-content').getByRole('textbox')).toBeInViewport();
  await page.goBack();
  await expectGone(page.locator('messenger-content'));

  await bartek.locator('ion-tab-button[tab="my-profile"]').click();
  await bartek.locator('own-status button').click();
  await bartek.locator('status-panel').getByRole('button', { name: 'Inactive', exact: true }).click();
  await expect(call).toHaveClass(/unavailable/);
  await call.click();
  await expect(page.getByText('User unavailable')).toBeVisible();

  expect(profileRequests()).toBe(1);
  await card.getByRole('button', { name: 'Back' }).click();
  await expectGone(card);
  await openCard(page, 'bartek');
  await expect(call).toHaveClass(/unavailable/);
  expect(profileRequests()).toBe(1);
  // The sign of his new promo video beats for seven seconds.
  await card.getByRole('heading', { name: 'Languages' }).scrollIntoViewIfNeeded();
  await expect(card.locator('.new')).toBeAttached();
  await page.goBack();
  await expectGone(card);
});

test('Ola follows Bartek on his card, and the feed knows', async ({ person, servers }) => {
  const page = await person('ola');
  const card = await openCard(page, 'bartek');
  const followers = card.locator('.followers');
  const follow = card.getByRole('button', { name: 'Follow', exact: true });
  const followInFeed = cardInFeed(page, 'bartek').getByRole('button', { name: 'Follow', includeHidden: true });

  servers.control.refuse('/user/favourite/2');
  await follow.click();
  await expect(page.getByText('Unable to follow')).toBeVisible();
  await expect(followers).toHaveText('12Followers');
  await follow.click();
  await expect(page.getByText('User followed')).toBeVisible();
  await expect(followers).toHaveText('13Followers');
  await expect(followInFeed).toHaveCount(0);

  await page.goBack();
  await openCard(page, 'bartek');
  await expect(followers).toHaveText('13Followers');
  await card.getByRole('button', { name: 'Unfollow' }).click();
  await page.locator('ion-modal').getByText('Yes, delete').click();
  await expect(followers).toHaveText('12Followers');
  await expect(followInFeed).toHaveCount(1);
});

test('Ola follows Bartek before his profile is there, and reads that he has gone once he has deleted his account', async ({ person, servers }) => {
  const page = await person('ola');
  const { promise: followed, resolve: follow } = Promise.withResolvers<void>();
  await page.route(/\/user\/profile\/2$/, async (route) => {
    const response = await route.fetch();
    await followed;
    await route.fulfill({ response });
  });
  await cardInFeed(page, 'bartek').locator('.nick').click();
  const card = page.locator('user-profile');
  await card.getByRole('button', { name: 'Follow', exact: true }).click();
  await expect(page.getByText('User followed')).toBeVisible();
  follow();
  await expect(card.getByRole('heading', { name: 'Hashtags' })).toBeVisible();
  await expect(card.locator('.followers')).toHaveText('13Followers');
  await expect(card.getByRole('button', { name: 'Unfollow' })).toBeVisible();

  await fetch(`http://localhost:${servers.ports.rest}/en/api/delete/account/client/`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${servers.control.signIn('bartek').token}` },
    body: JSON.stringify({ password: 'drovo-demo' }),
  });
  await page.goBack();
  await cardInFeed(page, 'bartek').locator('.nick').click();
  await expect(page.getByText('This user does not exist any more')).toBeVisible();
  await expect(card).toHaveCount(0);
  await expect(cardInFeed(page, 'bartek')).toHaveCount(0);
});

test('Ola blocks Eva from her card, and takes her back', async ({ person }) => {
  const page = await person('ola');
  const card = await openCard(page, 'eva');
  const question = page.locator('ion-modal.question');
  const block = async () => {
    await card.getByRole('button', { name: 'Options' }).click();
    await page.getByRole('button', { name: 'Block user' }).click();
    await expect(question).toContainText('Block eva?');
    await expect(page.getByRole('button', { name: 'Block user' })).toHaveCount(0); // Back would close the sheet first
  };
  await block();
  await page.goBack();
  await expectGone(question);
  await expect(card).toBeVisible();

  await block();
  await question.getByText('Block', { exact: true }).click();
  await expect(page.getByText('User has been blocked')).toBeVisible();
  await expect(card).toHaveCount(0);
  await expect(cardInFeed(page, 'eva')).toHaveCount(0);

  await page.reload(); // the tab bar has left with the scrolling
  await page.locator('ion-tab-button[tab="my-account"]').click();
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('button', { name: 'Blocked users' }).click();
  const list = page.locator('blocked-list-simple');
  await list.getByText('Unblock').click();
  await expect(question).toContainText('Unblock user eva?');
  await question.getByText('Unblock', { exact: true }).click();
  await expect(list.getByText('No blocked users')).toBeVisible();
});

test('Ola reports Bartek, and a second report has to wait', async ({ person, servers }) => {
  const page = await person('ola');
  const card = await openCard(page, 'bartek');
  const report = async (text: string) => {
    await card.getByRole('button', { name: 'Options' }).click();
    await page.getByRole('button', { name: 'Report a user' }).click();
    await page.getByRole('button', { name: 'Offensive or abusive behaviour' }).click();
    await expect(page.getByText('Report relates to user: bartek')).toBeVisible();
    await page.getByRole('textbox').fill(text);
    await page.getByRole('button', { name: 'Report', exact: true }).click();
  };
  const sent = page.waitForRequest(/\/report\/2$/);
  await report('He shouts');
  expect((await sent).postDataJSON()).toMatchObject({ reported_user_id: servers.backend.town.byNick('bartek')!.id, content: 'He shouts' });
  await expect(page.getByText('Message sent successfully')).toBeVisible();
  await expect(page.locator('report-problem')).toHaveCount(0);

  await report('He still shouts');
  await expect(page.locator('report-problem').getByRole('alert')).toContainText('Please wait a minute');
  await expect(page.getByRole('textbox')).toHaveValue('He still shouts');
});

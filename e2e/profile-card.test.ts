import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

const cardInFeed = (page: Page, nick: string) =>
  page.locator('card-list').first().locator('li').filter({ has: page.getByRole('button', { name: nick, exact: true }) });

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

test('Ola blocks Eva from her card, and takes her back', async ({ person }) => {
  const page = await person('ola', { route: 'start-tabs' });
  const card = await openCard(page, 'eva');
  await card.getByRole('button', { name: 'Options' }).click();
  await page.getByRole('button', { name: 'Block user' }).click();
  const question = page.locator('ion-modal');
  await expect(question).toContainText('Block eva?');
  await page.goBack();
  await expect(question).toHaveCount(0);
  await expect(card).toBeVisible();

  await card.getByRole('button', { name: 'Options' }).click();
  await page.getByRole('button', { name: 'Block user' }).click();
  await question.getByRole('button', { name: 'Block' }).click();
  await expect(page.getByText('User has been blocked')).toBeVisible();
  await expect(card).toHaveCount(0);
  await expect(cardInFeed(page, 'eva')).toHaveCount(0);
});

test('Ola reports Bartek, and a second report has to wait', async ({ person, servers }) => {
  const page = await person('ola', { route: 'start-tabs' });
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

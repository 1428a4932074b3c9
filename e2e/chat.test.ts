import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

/** Opens the conversation from the other user's card in the start feed. */
async function write(page: Page, nick: string): Promise<void> {
  const card = page.locator('user-card').filter({ has: page.getByRole('button', { name: nick, exact: true }) }).first();
  await card.getByRole('button', { name: 'Chat', exact: true }).click();
  await expect(field(page)).toBeVisible();
}

const field = (page: Page) => page.getByRole('textbox', { name: 'Message' });

async function send(page: Page, text: string): Promise<void> {
  await field(page).fill(text);
  await page.getByRole('button', { name: 'Send', exact: true }).click();
}

const bubbles = (page: Page) => page.locator('message-row message-text');
const chats = (page: Page) => page.locator('start-header').getByRole('button', { name: 'Chat' });

test('ola writes to bartek, who finds her message unread and reads what she wrote', async ({ person }) => {
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  await write(ola, 'bartek');
  const text = '<b>hi</b>\nhttps://example.org';
  await send(ola, text);
  await expect(bubbles(ola)).toHaveText(text);
  await expect(ola.getByRole('link')).toHaveAttribute('href', 'https://example.org');
  await expect(field(ola)).toBeFocused();

  await expect(chats(bartek)).toContainText('1');
  await chats(bartek).click();
  const row = bartek.locator('messenger-history .row').first();
  await expect(row).toContainText('ola');
  await expect(row.getByRole('img', { name: 'Unread' })).toBeVisible();
  await row.getByRole('button', { name: /hi/ }).click();
  await expect(bubbles(bartek)).toHaveText(text);
  await expect(ola.getByRole('img', { name: 'Read' })).toBeVisible();

  await bartek.getByRole('button', { name: 'Back' }).last().click();
  await expect(row.getByRole('img', { name: 'Unread' })).toHaveCount(0);
  await bartek.getByRole('button', { name: 'Back' }).last().click();
  await expect(chats(bartek)).not.toContainText('1');
});

// Somebody without a mouse.
import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

interface Focused {
  name: string;
  /** What lies over it; empty when it can be seen. */
  hidden: string;
}

/** What has the focus now. */
const focused = (page: Page): Promise<Focused> => page.evaluate(() => {
  let element = document.activeElement!;
  while (element.shadowRoot?.activeElement) element = element.shadowRoot.activeElement;
  const host = (element.getRootNode() as ShadowRoot).host ?? element;
  const name = element.getAttribute('aria-label') ?? (element as HTMLInputElement).labels?.[0]?.textContent ?? host.textContent ?? '';
  const { x, y, width, height } = element.getBoundingClientRect();
  const shown = document.elementFromPoint(x + width / 2, y + height / 2);
  // Between the last control and the first the browser's own are reached.
  const isSeen = element === document.body || (shown && (host.contains(shown) || shown.contains(host)));
  return { name: element === document.body ? '' : name.trim(), hidden: isSeen ? '' : `"${name.trim()}" under ${shown?.outerHTML.slice(0, 80)}` };
});

/** Presses Tab until something of this name has the focus. */
async function tabTo(page: Page, name: RegExp, key = 'Tab'): Promise<void> {
  for (let presses = 0; presses < 60; presses++) {
    await page.keyboard.press(key);
    // What scrolls into sight moves for a moment.
    await expect.poll(async () => (await focused(page)).hidden).toBe('');
    if (name.test((await focused(page)).name)) return;
  }
  throw new Error(`Nobody comes to ${name} by keyboard`);
}

async function press(page: Page, name: RegExp, key?: string): Promise<void> {
  await tabTo(page, name, key);
  await page.keyboard.press('Enter');
}

test('ola finds bartek, writes to him and logs out without a mouse', async ({ person }) => {
  test.slow();
  const ola = await person('ola');
  await expect(ola.locator('user-card').first()).toBeVisible();
  // Past the invitation that lies over the first card.
  await tabTo(ola, /^Video connection/);

  await press(ola, /^Search$/, 'Shift+Tab');
  await press(ola, /^Search/);
  await expect(ola.locator('search-advanced')).toBeVisible();
  await tabTo(ola, /^Search/);
  await ola.keyboard.type('bartek');
  await ola.keyboard.press('Enter');
  await expect(ola.locator('page-modal-search-results').getByRole('status')).toContainText('Found 1');

  await press(ola, /^Chat$/);
  await tabTo(ola, /^Message$/);
  await ola.keyboard.type('Are you there?');
  await press(ola, /^Send$/);
  await expect(ola.locator('messenger-content').getByText('Are you there?')).toBeVisible();
  await ola.keyboard.press('Escape');
  await expect(ola.locator('messenger-content')).toBeHidden();
  await press(ola, /^Back$/);
  await press(ola, /^Close$/);

  await press(ola, /^My account$/);
  await press(ola, /^Settings$/);
  await press(ola, /^(Log|Sign) out$/);
  await press(ola, /^Yes$/);
  await expect(ola.getByRole('button', { name: 'Log in' })).toBeVisible();
});

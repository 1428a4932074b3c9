// The call itself, from the first picture to the money.
import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function talk(ola: Page, bartek: Page): Promise<void> {
  await ola.locator('user-card', { hasText: 'bartek' }).first().getByRole('button', { name: /Video connection/ }).click();
  await press(bartek, 'Accept');
  await moves(ola);
}

/** New frames are being painted. */
async function moves(page: Page): Promise<void> {
  const frames = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.getVideoPlaybackQuality().totalVideoFrames);
  await expect.poll(frames).toBeGreaterThan(0);
  const before = await frames();
  await expect.poll(frames).toBeGreaterThan(before + 5);
}

/** What stands at the top at the moment when the clock shows this time. */
const priceAt = (page: Page, time: string) =>
  page.waitForFunction((wanted) => {
    const facts = document.querySelector('call-screen .facts')?.textContent ?? '';
    return facts.includes(wanted) && facts;
  }, time, { timeout: 30_000 }).then((facts) => facts.jsonValue());

test('Ola and Bartek talk, she pays for ten seconds, tips and rates him, and both start anew', async ({ person, servers }) => {
  servers.control.freeSeconds(3);
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  await talk(ola, bartek);
  await expect(ola.locator('call-screen')).toContainText('The app starts charging fees in:');
  const prices = await Promise.all([priceAt(ola, '00:10'), priceAt(bartek, '00:10')]);
  for (const facts of prices) expect(facts).toContain('$ 0.10');

  await press(ola, 'End the connection');
  await press(ola, 'Yes');
  for (const page of [ola, bartek]) await expect(page.locator('call-summary')).toContainText('End of connection');
  const amount = (page: Page) => page.locator('call-summary dl').innerText().then((text) => /(?:You've spent|You earned)\s+\$ ([\d.]+)/.exec(text)?.[1]);
  await expect.poll(() => amount(ola)).toBeTruthy();
  await expect.poll(() => amount(bartek)).toBe(await amount(ola));
  const spent = Number(await amount(ola));

  await press(ola, '$ 3');
  await press(ola, 'Rating 4');
  await press(ola, 'Send');
  await expect(bartek.locator('drovante-summary')).toContainText('$ 3.00');
  await expect(bartek.locator('star-row .full')).toHaveCount(4);
  await press(bartek, 'Close');
  for (const page of [ola, bartek]) await expect(page.locator('user-card').first()).toBeVisible({ timeout: 15_000 });
  const { wallet } = await (await fetch(`http://localhost:${servers.ports.rest}/en/api/wallet/`, {
    headers: { authorization: `Bearer ${servers.control.signIn('ola').token}` },
  })).json();
  expect(wallet.value).toBe(Number((20 - spent - 3).toFixed(2)));
});

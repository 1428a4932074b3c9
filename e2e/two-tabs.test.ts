// Somebody has the app open in two tabs of one browser: a call or a job is in one of them, whatever becomes of the other.
import type { Page } from '@playwright/test';
import { shownAs } from './support/people.ts';
import { expect, test } from './support/test.ts';

const press = async (page: Page, name: string): Promise<void> => {
  // A browser draws the tab that is in front.
  await page.bringToFront();
  await page.getByRole('button', { name, exact: true }).click({ timeout: 20_000 });
};
const cardOf = (page: Page, nick: string) => page.locator('user-card', { hasText: nick }).first();
const rings = (page: Page) => page.getByRole('button', { name: 'Accept', exact: true });
const clock = (page: Page) => page.locator('call-screen .facts, job-clock time');

async function secondTab(page: Page): Promise<Page> {
  const other = await page.context().newPage();
  await other.goto(page.url());
  await expect(other.locator('user-card').first()).toBeVisible();
  return other;
}

const sumOf = async (page: Page): Promise<string | undefined> =>
  /(?:You've spent|You earned)\s+\$ ([\d.]+)/.exec(await page.locator('call-summary dl').innerText())?.[1];

for (const [kind, additions] of [['a call', false], ['a job', true], ['a job agreed on in the chat', false]] as const) {
  test(`${kind}: the other tabs fall silent, and may be loaded anew or closed`, async ({ person, servers }) => {
    servers.control.additions(additions);
    // Ten cents a second
    servers.backend.town.byNick('bartek')!.profile.price = 360;
    servers.control.freeSeconds(2);
    servers.control.conversation('ola', 'bartek', 1);
    const [ola, bartek] = [await person('ola'), await person('bartek')];
    const others = [await secondTab(ola), await secondTab(bartek)];
    if (kind === 'a job agreed on in the chat') {
      await bartek.locator('start-header').getByRole('button', { name: 'Chat' }).click();
      await bartek.locator('messenger-history .list-row').filter({ hasText: 'ola' }).locator('.open').click();
      await cardOf(ola, 'bartek').getByRole('button', { name: 'Chat', exact: true }).click();
      await press(ola, 'Make a deal');
      await press(ola, 'Drovo NOW');
      await ola.locator('make-deal').getByRole('textbox').pressSequentially('360');
      await ola.locator('make-deal').getByRole('button', { name: 'Send' }).click();
    } else {
      await cardOf(ola, 'bartek').getByRole('button', { name: kind === 'a call' ? /Video connection/ : 'Drovo in Person' }).click();
      await expect(rings(others[1]!)).toBeVisible();
    }
    await press(bartek, 'Accept');
    await expect(rings(others[1]!)).toHaveCount(0);
    if (kind !== 'a call') await press(bartek, 'Start');
    await expect(clock(ola)).toContainText(/00:(0[2-9]|[1-5])/, { timeout: 20_000 });

    for (const page of others) await page.reload();
    for (const page of others) await expect(page.locator('status-taken')).toBeVisible();
    for (const page of others) await page.close();
    await expect(clock(ola)).toContainText(/00:[1-5]|0[1-9]:/, { timeout: 20_000 });
    expect(shownAs(servers)).toEqual(['taken', 'taken']);
    await press(ola, kind === 'a call' ? 'End the connection' : 'Stop');
    await press(ola, 'Yes');
    await expect.poll(() => sumOf(ola)).toBeTruthy();
    const spent = Number(await sumOf(ola));
    expect(spent).toBeGreaterThanOrEqual(1);
    await expect.poll(() => sumOf(bartek)).toBe(await sumOf(ola));
    await expect(ola.locator('client-summary')).toContainText(`$ ${(20 - spent).toFixed(2)}`);
  });
}

test('The tab with a job is closed while there is no network: the other tab ends the job once it is back', async ({ person, servers }) => {
  const [ola, bartek] = [await person('ola'), await person('bartek')];
  const context = ola.context();
  await secondTab(ola);
  await ola.bringToFront();
  await cardOf(ola, 'bartek').getByRole('button', { name: 'Drovo in Person' }).click();
  await press(bartek, 'Accept');
  await press(bartek, 'Start');
  await expect(clock(ola)).toContainText(/00:0[1-9]/, { timeout: 20_000 });
  await context.setOffline(true);
  servers.control.dropSockets('ola');
  await ola.close();
  await context.setOffline(false);
  await expect(bartek.locator('call-summary')).toBeVisible();
});

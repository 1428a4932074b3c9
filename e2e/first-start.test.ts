import { expect, test } from './support/test.ts';

for (const nick of [null, 'ola', 'bartek']) {
  test(`the app starts for ${nick ?? 'a visitor'} without an error`, async ({ person }) => {
    const page = await person(nick);
    await expect(page.locator('ion-router-outlet .ion-page').first()).toBeVisible();
  });
}

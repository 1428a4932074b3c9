import { expect, test } from './support/test.ts';

test('the app starts for a visitor without an error', async ({ person }) => {
  const visitor = await person(null);
  await expect(visitor.locator('ion-router-outlet .ion-page')).toBeVisible();
});

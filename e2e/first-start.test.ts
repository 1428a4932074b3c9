import { expect, test } from './support/test.ts';

test('a visitor opens the app for the first time', async ({ person }) => {
  const visitor = await person(null);
  await expect(visitor.getByText('Drovo')).toBeVisible();
});

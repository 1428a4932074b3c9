import { expect, test } from './support/test.ts';

test('Zoe plays a recorded call and removes it; Bartek keeps his', async ({ person }) => {
  const [zoe, bartek] = [await person('zoe', { route: 'saved-movies' }), await person('bartek', { route: 'saved-movies' })];
  await expect(zoe.locator('article')).toHaveCount(2);
  await zoe.getByRole('button', { name: 'Play' }).first().click();
  await expect.poll(() => zoe.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0);

  const download = zoe.waitForEvent('download');
  await zoe.getByRole('button', { name: 'Download' }).click();
  expect((await download).suggestedFilename()).toMatch(/\.webm$/);
  await expect(zoe.locator('ion-modal')).toHaveCount(0);

  await zoe.getByRole('button', { name: 'Delete' }).click();
  await zoe.locator('page-modal-movie-delete-question').getByRole('button', { name: 'Delete' }).click();
  await expect(zoe.locator('page-modal-movie-deleted')).toContainText('The video was removed');
  await zoe.reload();
  await expect(zoe.locator('article')).toHaveCount(1);
  await bartek.reload();
  await expect(bartek.locator('article')).toHaveCount(2);
});

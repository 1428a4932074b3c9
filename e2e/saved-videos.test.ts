import { expect, test } from './support/test.ts';

for (const removes of [true, false]) {
  test(`Zoe finds a recorded call in the settings, plays it and removes it; Bartek keeps his${removes ? '' : ', where the server removes none'}`, async ({ person, servers, expectedErrors }) => {
    if (!removes) expectedErrors.push(/404/);
    servers.control.additions(removes);
    const [zoe, bartek] = [await person('zoe', { route: 'start-tabs/tabs/my-account' }), await person('bartek', { route: 'saved-movies' })];
    await zoe.getByRole('button', { name: 'Settings' }).click();
    const open = () => zoe.getByRole('button', { name: 'Saved videos' }).click();
    await open();
    await expect(zoe.locator('article')).toHaveCount(2);
    await zoe.getByRole('button', { name: 'Play' }).first().click();
    await expect.poll(() => zoe.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0);

    const download = zoe.waitForEvent('download');
    await zoe.getByRole('button', { name: 'Download' }).click();
    expect((await download).suggestedFilename()).toMatch(/\.webm$/);
    await expect(zoe.locator('page-modal-movie-download-start')).toHaveCount(0);
    await expect(zoe.locator('video'), 'it opens').toBeVisible();

    await zoe.getByRole('button', { name: 'Delete' }).click();
    await zoe.locator('page-modal-movie-delete-question').getByRole('button', { name: 'Delete' }).click();
    await expect(zoe.locator('page-modal-movie-deleted')).toContainText('The video was removed');
    await zoe.goBack();
    await expect(zoe.locator('page-modal-movie-deleted')).toHaveCount(0);
    await zoe.goBack();
    await open();
    await expect(zoe.locator('article')).toHaveCount(1);
    await bartek.reload();
    await expect(bartek.locator('article')).toHaveCount(2);
  });
}

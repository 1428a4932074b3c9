// The own pictures: gallery and avatar.
import type { Page } from '@playwright/test';
import { expect, test } from './support/test.ts';

const route = 'start-tabs/tabs/my-account';
const photos = (page: Page) => page.getByRole('button', { name: /^Gallery \d/ });
/**
 * The addresses come in the order of the gallery, so slices and positions can be compared with the
 * photos themselves.
 */
const addresses = (page: Page) => photos(page).locator('img').evaluateAll((images) => images.map((image) => (image as HTMLImageElement).src));

/** A picture in one colour, as somebody's gallery has it. */
const picture = (page: Page, colour: string): Promise<Buffer> =>
  page.evaluate((fill) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 300 });
    const context = canvas.getContext('2d')!;
    context.fillStyle = fill;
    context.fillRect(0, 0, 400, 300);
    // A data URL reads like 'data:image/png;base64,AAAA'; what follows the comma is the part that
    // Buffer can decode.
    return canvas.toDataURL('image/png').split(',')[1]!;
  }, colour).then((data) => Buffer.from(data, 'base64'));

test('Ola adds photos; one that fails leaves the others alone, and one that she removes stays away', async ({ person, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/);
  const page = await person('ola', { route });
  await expect(page.getByRole('button', { name: 'Add a photo' })).toBeVisible();
  // She may have photos already, so the later counts and positions are relative to this number.
  const before = await photos(page).count();

  await page.getByRole('button', { name: 'Add a photo' }).click();
  // Listening starts before the click that opens the chooser, or the event could pass unheard.
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Gallery', exact: true }).click();
  // Lime is 0, 255, 0 in CSS, while green is 0, 128, 0 and would stay under the limit of 200 that
  // colours() applies.
  const files = await Promise.all(['red', 'lime', 'blue'].map(async (colour) => ({ name: `${colour}.png`, mimeType: 'image/png', buffer: await picture(page, colour) })));
  let sent = 0;
  // Only POST requests are counted, so loading photos does not disturb the number. With red, lime
  // and blue sent in turn, lime is the second and fails. The broken file must not use up a number,
  // or red would be the one to fail.
  await page.route('**/user/photo/**', (request) => request.request().method() === 'POST' && ++sent === 2 ? request.abort() : request.continue());
  await (await choosing).setFiles([{ name: 'broken.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('broken') }, ...files]);

  await expect(page.getByText('File cannot be sent, try again.')).toBeVisible();
  await expect(photos(page)).toHaveCount(before + 2);
  // Nothing may be busy or waiting any more before the pictures are read, or one could be caught
  // half way.
  await expect(page.locator('own-gallery [aria-busy], upload-strip div')).toHaveCount(0);
  // Draws a photo onto a single pixel and names it by its first channel above 200: 0, 255, 0 gives
  // index 1, lime. A photo with no such channel gives index -1 and so undefined, which fails the
  // comparison.
  const colours = () => photos(page).locator('img').evaluateAll((images) => Promise.all(images.map(async (image) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1, height: 1 });
    const bitmap = await createImageBitmap(await (await fetch((image as HTMLImageElement).src)).blob());
    const context = canvas.getContext('2d')!;
    context.drawImage(bitmap, 0, 0, 1, 1);
    return ['red', 'lime', 'blue'][[...context.getImageData(0, 0, 1, 1).data].slice(0, 3).findIndex((value) => value > 200)];
  })));
  // New photos are added at the end, so the last two are the ones just sent.
  expect((await colours()).slice(-2)).toEqual(['red', 'blue']);

  const [first, ...others] = (await addresses(page)).slice(-2);
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  // Positions start at 0, so with 3 photos before, nth(3) is the first new one: the red one, whose
  // address is in first.
  await photos(page).nth(before).click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(photos(page)).toHaveCount(before + 1);
  // After the reload the list comes from the server, so a photo removed merely on the screen would
  // be back.
  await page.reload();
  await expect(photos(page)).toHaveCount(before + 1);
  expect(await addresses(page)).not.toContain(first);
  expect(await addresses(page)).toEqual(expect.arrayContaining(others));
});

test('Ola takes a picture of herself, crops it, and Bartek sees it in his messages', async ({ person, servers }) => {
  const page = await person('ola', { route });
  const avatar = page.getByRole('button', { name: 'Profile picture' });
  const choose = async (text: string) => {
    await avatar.click();
    await page.getByRole('button', { name: text, exact: true }).click();
  };

  await choose('Camera');
  await page.getByRole('button', { name: 'Take a photo' }).click();
  // Done in the camera leads on to the crop, and Cancel there has to close it without sending
  // anything.
  await page.getByRole('button', { name: 'Done' }).click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.locator('photo-crop')).toHaveCount(0);
  // The list is empty when she has no avatar yet; the comparison below then falls back to an empty
  // address.
  const before = await avatar.locator('img').evaluateAll((images) => images.map((image) => (image as HTMLImageElement).src));

  await choose('Camera');
  await page.getByRole('button', { name: 'Take a photo' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  // The camera has a button of the same name, so this one is looked for within the crop.
  await page.locator('photo-crop').getByRole('button', { name: 'Done' }).click();
  await expect(avatar.locator('img')).not.toHaveAttribute('src', before[0] ?? '');
  const size = await avatar.locator('img').evaluate(async (image: HTMLImageElement) => {
    // Until the picture is loaded its natural size is 0, so decode() has to finish first.
    await image.decode();
    return [image.naturalWidth, image.naturalHeight];
  });
  expect(size).toEqual([1000, 1000]);

  // Without a conversation ola would not be in the history that bartek opens.
  servers.control.conversation('ola', 'bartek', 1, 1);
  const bartek = await person('bartek');
  await bartek.locator('start-header').getByRole('button', { name: 'Chat' }).click();
  const hers = bartek.locator('messenger-history').getByRole('button', { name: 'ola', exact: true }).locator('img');
  // Equal addresses show that he gets the new picture and not an older one.
  await expect(hers).toHaveAttribute('src', (await avatar.locator('img').getAttribute('src'))!);

  await choose('Delete avatar');
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(avatar.locator('img')).toHaveCount(0);
});

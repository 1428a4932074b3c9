// What a client shows of themselves: names, languages, photos and an avatar.
import type { Locator, Page } from '@playwright/test';
import { expect, expectGone, test } from './support/test.ts';

const route = 'start-tabs/tabs/my-account';
const photos = (page: Page) => page.getByRole('button', { name: /^Gallery \d/ });
const addresses = (page: Page) => photos(page).locator('img').evaluateAll((images) => images.map((image) => (image as HTMLImageElement).src));

test('Ola writes her names, one of them without a network at first, and names the languages that she speaks', async ({ person, servers }) => {
  servers.control.additions(false);
  const page = await person('ola', { route });
  const row = (name: string) => page.locator('my-account-content').getByRole('button', { name });
  const save = page.getByRole('button', { name: 'Save' });

  await row('First name').click();
  const field = page.locator('edit-profile-input').getByRole('textbox');
  await expect(field).toHaveValue('Ola');
  await field.fill('Olga');
  await field.fill('Ola');
  await expect(save).toHaveCount(0);
  await field.fill('Olga');
  await save.click();
  await expect(row('First name')).toContainText('Olga');

  // What the app loads after its start.
  await expect(page.locator('upload-strip')).toBeAttached();
  await row('Last name').click();
  await page.context().setOffline(true);
  await field.fill('Zielona');
  await save.click();
  await expect(page.getByText('We cannot establish a connection')).toBeVisible();
  await page.goBack();
  await expectGone(field);
  await expect(row('Last name')).toBeFocused();
  await expect(row('Last name')).toContainText('Nowak');
  await page.context().setOffline(false);
  await row('Last name').click();
  await field.fill('Zielona');
  await save.click();
  await expect(row('Last name')).toContainText('Zielona');

  await page.getByRole('button', { name: 'DrovoNews' }).click();
  await expect(row('Languages')).toBeHidden();
  await page.goBack();
  await row('Languages').click();
  const languages = page.locator('edit-select-language');
  for (const name of ['English', 'Polish']) await languages.getByRole('button', { name }).click();
  await expect(languages.getByRole('button', { name: 'Confirm' })).toBeDisabled();
  await languages.getByRole('textbox', { name: 'Search' }).fill('swa');
  await languages.getByRole('button', { name: 'Swahili' }).click();
  await languages.getByRole('button', { name: 'Confirm' }).click();
  await expect(row('Languages').locator('.items')).toHaveText('Swahili');

  await page.reload();
  await expect(row('First name')).toContainText('Olga');
  await expect(row('Last name')).toContainText('Zielona');
  await expect(row('Languages').locator('.items')).toHaveText('Swahili');
});

test('a newcomer is asked for their role until the choice is stored', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/500/);
  servers.backend.town.byNick('ola')!.awaitsDecision = true;
  const page = await person('ola', { route });
  const question = page.getByRole('heading', { name: 'ola, who would you like to be?' });
  const client = page.getByRole('button', { name: 'Client', exact: true });
  servers.control.fail('/user/profile/decision');
  await client.click();
  await expect(page.getByText('We cannot establish a connection')).toBeVisible();
  await expect(question).toBeVisible();
  await client.click();
  await expect(page.getByRole('heading', { name: 'Select language' })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Client profile' })).toBeVisible();
  await expect(question).toHaveCount(0);
});

/** A picture in one colour, as somebody's gallery has it. */
const picture = (page: Page, colour: string): Promise<Buffer> =>
  page.evaluate((fill) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 300 });
    const context = canvas.getContext('2d')!;
    context.fillStyle = fill;
    context.fillRect(0, 0, 400, 300);
    return canvas.toDataURL('image/png').split(',')[1]!;
  }, colour).then((data) => Buffer.from(data, 'base64'));

test('Ola adds photos; one that fails leaves the others alone, and one that she removes stays away', async ({ person, servers, expectedErrors }) => {
  servers.control.additions(false);
  expectedErrors.push(/ERR_FAILED/);
  const page = await person('ola', { route });
  await expect(page.getByRole('button', { name: 'Add a photo' })).toBeVisible();
  const before = await photos(page).count();

  await page.getByRole('button', { name: 'Add a photo' }).click();
  const choosing = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Gallery', exact: true }).click();
  const files = await Promise.all(['red', 'lime', 'blue'].map(async (colour) => ({ name: `${colour}.png`, mimeType: 'image/png', buffer: await picture(page, colour) })));
  let sent = 0;
  await page.route('**/user/photo/**', (request) => request.request().method() === 'POST' && ++sent === 2 ? request.abort() : request.continue());
  await (await choosing).setFiles([{ name: 'broken.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('broken') }, ...files]);

  await expect(page.getByText('File cannot be sent, try again.')).toBeVisible();
  await expect(photos(page)).toHaveCount(before + 2);
  await expect(page.locator('own-gallery [aria-busy], upload-strip div')).toHaveCount(0);
  const colours = () => photos(page).locator('img').evaluateAll((images) => Promise.all(images.map(async (image) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1, height: 1 });
    const bitmap = await createImageBitmap(await (await fetch((image as HTMLImageElement).src)).blob());
    const context = canvas.getContext('2d')!;
    context.drawImage(bitmap, 0, 0, 1, 1);
    return ['red', 'lime', 'blue'][[...context.getImageData(0, 0, 1, 1).data].slice(0, 3).findIndex((value) => value > 200)];
  })));
  expect((await colours()).slice(-2)).toEqual(['red', 'blue']);

  const [first, ...others] = (await addresses(page)).slice(-2);
  await page.getByRole('button', { name: 'Edit', exact: true }).click();
  await photos(page).nth(before).click();
  await page.getByRole('button', { name: 'Delete', exact: true }).click();
  await expect(photos(page)).toHaveCount(before + 1);
  await page.reload();
  await expect(photos(page)).toHaveCount(before + 1);
  expect(await addresses(page)).not.toContain(first);
  expect(await addresses(page)).toEqual(expect.arrayContaining(others));
});

test('Ola takes a picture of herself, crops it, and Bartek sees it in his messages', async ({ person, servers }) => {
  servers.control.additions(false);
  const page = await person('ola', { route });
  const avatar = page.getByRole('button', { name: 'Profile picture' });
  const choose = async (text: string) => {
    await avatar.click();
    await page.getByRole('button', { name: text, exact: true }).click();
  };

  await choose('Camera');
  await page.getByRole('button', { name: 'Take a photo' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.locator('photo-crop')).toHaveCount(0);
  const before = await avatar.locator('img').evaluateAll((images) => images.map((image) => (image as HTMLImageElement).src));

  await choose('Camera');
  await page.getByRole('button', { name: 'Take a photo' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  const opening = page.locator('photo-crop .cropper-crop-box');
  await expect.poll(() => opening.evaluate(({ clientWidth }) => clientWidth)).toBe(430);
  await page.locator('photo-crop').getByRole('button', { name: 'Done' }).click();
  await expect(avatar.locator('img')).not.toHaveAttribute('src', before[0] ?? '');
  const size = (image: Locator) => image.evaluate(async (shown: HTMLImageElement) => {
    await shown.decode();
    return [shown.naturalWidth, shown.naturalHeight];
  });
  expect(await size(avatar.locator('img'))).toEqual([1000, 1000]);

  servers.control.conversation('ola', 'bartek', 1, 1);
  const bartek = await person('bartek');
  await bartek.locator('start-header').getByRole('button', { name: 'Chat' }).click();
  const hers = bartek.locator('messenger-history').getByRole('button', { name: 'ola', exact: true }).locator('img');
  expect(await size(hers)).toEqual([1000, 1000]);

  await choose('Delete avatar');
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(avatar.locator('img')).toHaveCount(0);
});

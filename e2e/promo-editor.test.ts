// The own promo video, from the phone's gallery to the cards of others.
import { expect, test } from './support/test.ts';

test('Bartek finds his new promo video still in the editor when its upload broke off, and posts it again', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/Failed to load resource/);
  const stored = () => servers.backend.town.byNick('bartek')!.promo!;
  servers.control.additions(false);
  stored().hash_tags = '';
  const before = { ...stored() };
  const bartek = await person('bartek', { route: 'my-account-drovante' });
  const editor = bartek.locator('page-modal-profile-preview');
  const button = (name: string) => editor.getByRole('button', { name, exact: true });
  const openEditor = () => bartek.getByRole('button', { name: 'Edit your PromoVideo' }).click();

  await openEditor();
  const chooser = bartek.waitForEvent('filechooser');
  await button('Send').click();
  await (await chooser).setFiles('backend/media/clips/promo-amara.webm');
  await bartek.locator('photo-crop').getByRole('button', { name: 'Done' }).click();
  await bartek.locator('profile-box').getByRole('button', { name: 'Close' }).last().click();
  await button(before.title).click();
  await bartek.locator('edit-profile-input').getByRole('textbox').fill('Dance with me');
  await bartek.getByRole('button', { name: 'Save' }).click();
  await button('# Hashtag').click();
  const hashtags = bartek.locator('edit-profile-input');
  await hashtags.getByRole('textbox').fill('#'.repeat(100));
  await hashtags.getByRole('button', { name: '# Hash' }).click();
  await expect(hashtags.getByRole('alert')).toHaveText('Hashtags may consist of a maximum of 100 characters.');
  await hashtags.getByRole('textbox').fill('');
  await bartek.goBack();

  await bartek.route('**/api/upload/**', (route) => route.abort(), { times: 1 });
  await button('Post').click();
  await expect(bartek.getByText("File hasn't been sent")).toBeVisible();
  await expect(editor).toHaveCount(0);
  expect(stored()).toEqual(before);

  await openEditor();
  await expect(button('Dance with me')).toBeVisible();
  await button('Post').click();
  await expect.poll(stored).toMatchObject({ title: 'Dance with me', hash_tags: '' });
  expect(new Set([before.cover, stored().cover, stored().coverSmall]).size).toBe(3);

  await expect(bartek.locator('circle-progress-upload')).toHaveCount(0);
  await openEditor();
  await expect(button('Dance with me')).toBeVisible();
  await expect(button('Post')).toBeDisabled();
});

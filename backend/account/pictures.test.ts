import { MOST_PHOTOS } from '../../contract/words.ts';
import { openTown } from '../testing.ts';

const picture = (number: number): string => `data:image/jpeg;base64,${Buffer.from([0xff, 0xd8, 0xff, number]).toString('base64')}`;

test('each gallery of an account holds 12 photos, and one that is sent again since its answer got lost is there once', async () => {
  const town = await openTown();
  const bartek = await town.as('bartek');
  const add = async (side: string, number: number) => (await bartek('POST', `/user/photo/?type=${side}`, { picture: picture(number) })).status;
  const count = async (side: string) => (await bartek('GET', '/user/photo/')).photos.filter((photo: Record<string, boolean>) => photo[side]).length;
  const before = await count('drovante');
  for (let number = before; number < MOST_PHOTOS; number++) expect(await add('drovante', number)).toBe('ok');
  expect([await add('drovante', MOST_PHOTOS - 1), await add('drovante', 99), await add('client', 99)]).toEqual(['ok', 'error', 'ok']);
  expect([await count('drovante'), await count('client')]).toEqual([MOST_PHOTOS, 1]);
  await town.close();
});

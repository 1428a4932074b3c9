import { MOST_PHOTOS } from '../../contract/words.ts';
import { openTown } from '../testing.ts';

/** As much of a JPEG as tells its measures: so many pixels wide and one high. */
const jpeg = (width: number): Buffer => Buffer.from([0xff, 0xd8, 0xff, 0xc0, 0, 17, 8, 0, 1, width >> 8, width & 255]);
const picture = (width: number): string => `data:image/jpeg;base64,${jpeg(width).toString('base64')}`;

test('each gallery of an account holds 12 photos, and one that is sent or deleted again since the answer got lost is there once, or gone', async () => {
  const town = await openTown();
  const bartek = await town.as('bartek');
  const add = async (side: string, number: number) => (await bartek('POST', `/user/photo/?type=${side}`, { picture: picture(number) })).status;
  const count = async (side: string) => (await bartek('GET', '/user/photo/')).photos.filter((photo: Record<string, boolean>) => photo[side]).length;
  const before = await count('drovante');
  for (let number = before; number < MOST_PHOTOS; number++) expect(await add('drovante', number)).toBe('ok');
  expect([await add('drovante', MOST_PHOTOS - 1), await add('drovante', 99), await add('client', 99)]).toEqual(['ok', 'error', 'ok']);
  expect([await count('drovante'), await count('client')]).toEqual([MOST_PHOTOS, 1]);
  const [{ id }] = (await bartek('GET', '/user/photo/')).photos;
  const remove = async () => (await bartek('DELETE', `/user/photo/${id}?type=drovante`)).status;
  expect([await remove(), await remove(), await count('drovante')]).toEqual(['ok', 'ok', MOST_PHOTOS - 1]);
  await town.close();
});

test('a promo video that is refused leaves the stored one as it was; one that arrives has the covers sent before, and 40 characters of title', async () => {
  const town = await openTown();
  const [bartek, ola] = [await town.as('bartek'), await town.as('ola')];
  const { token } = town.control.signIn('bartek');
  const upload = async (body: FormData | string, headers = {}): Promise<string> => {
    const reply = await fetch(`http://127.0.0.1:${town.ports.upload}/api/upload/promo-video/`, {
      method: 'POST', headers: { authorization: `Bearer ${token}`, ...headers }, body,
    });
    return (await reply.json()).status ?? 'ok';
  };
  const send = (file: string): Promise<string> => {
    const form = new FormData();
    form.append('title', 'x'.repeat(45));
    form.append('file', new Blob([file]), 'name.mp4');
    return upload(form);
  };
  const shown = async () => {
    const { user: { promo, path_promo_small, path_promo_video } } = await bartek('GET', '/user/profile/');
    return { promo, path_promo_small, path_promo_video };
  };
  const before = await shown();
  await bartek('PUT', '/user/profile/promo/video/waiting', { title: 'new', rotate: 90, coverHorizontal: picture(1) });
  await bartek('POST', '/promo/video/processing/before');
  expect([await send('<script>'), await shown()]).toEqual(['validation', before]);
  const cutOff = '--end\r\nContent-Disposition: form-data; name="file"; filename="name.mp4"\r\n\r\n\0\0\0\x18ftypmp42';
  expect([await upload(cutOff, { 'content-type': 'multipart/form-data; boundary=end' }), await shown()]).toEqual(['validation', before]);
  expect(await bartek('GET', '/share/promo-video')).toMatchObject({ state: 'ready', url: before.path_promo_video });

  const told = async () => (await ola('GET', '/user/notification')).notifications.length;
  await ola('POST', '/user/favourite/2');
  const news = await told();
  expect(await send('\0\0\0\x18ftypmp42')).toBe('ok');
  const after = await shown();
  // Again, since the answer got lost: the covers stay, and nobody hears of it twice.
  expect([await send('\0\0\0\x18ftypmp42'), await shown(), await told()]).toEqual(['ok', after, news + 1]);
  expect(after.promo.title).toBe('x'.repeat(40));
  expect(after.path_promo_small).not.toBe(before.path_promo_small);
  await town.close();
});

test('a small file whose picture would fill the memory of everybody who sees it is refused, wherever it comes in', async () => {
  const town = await openTown();
  const { token } = town.control.signIn('bartek');
  const bartek = town.asToken(token);
  const upload = async (path: string, width: number) => {
    const form = new FormData();
    form.append('file', new Blob([new Uint8Array(jpeg(width))]), 'photo.jpg');
    const reply = await fetch(`http://127.0.0.1:${town.ports.upload}/api/upload/${path}/`, {
      method: 'POST', headers: { authorization: `Bearer ${token}` }, body: form,
    });
    return { status: 'ok', ...await reply.json() };
  };
  const send: ((width: number) => Promise<{ status: string }>)[] = [
    width => bartek('PUT', '/user/profile/picture/', { picture: picture(width) }),
    width => bartek('PUT', '/user/profile/cover/', { picture: picture(width) }),
    width => bartek('POST', '/user/photo/?type=client', { picture: picture(width) }),
    width => bartek('PUT', '/user/profile/promo/', { picture: picture(width) }),
    width => bartek('POST', '/chat/file/', { file: picture(width) }),
    width => upload('promo-story', width),
    width => upload('community', width),
  ];
  const answers = (width: number) => Promise.all(send.map(async way => (await way(width)).status === 'ok'));
  expect(await answers(4096)).toEqual(send.map(() => true));
  expect(await answers(16_000)).toEqual(send.map(() => false));
  await town.close();
});

test('what somebody deletes is gone from its address, unless somebody else shows the same', async () => {
  const town = await openTown();
  const [ola, bartek] = [await town.as('ola'), await town.as('bartek')];
  const isOpen = async (address: string) => (await fetch(address)).ok;
  const [mine, shared] = [picture(100), picture(200)];
  await ola('POST', '/user/photo/?type=client', { picture: mine });
  const photo = (await ola('GET', '/user/photo/')).photos.at(-1);
  const avatar = (await ola('PUT', '/user/profile/picture/', { picture: shared })).path;
  await bartek('PUT', '/user/profile/cover/', { picture: shared });
  const cover = (await bartek('GET', '/user/profile/cover/')).path;
  expect([await isOpen(photo.path), await isOpen(avatar)]).toEqual([true, true]);
  await ola('DELETE', `/user/photo/${photo.id}?type=client`);
  await ola('POST', '/delete/account/client/', { password: 'drovo-demo' });
  expect([await isOpen(photo.path), await isOpen(avatar), await isOpen(cover)]).toEqual([false, false, true]);
  await bartek('POST', '/delete/account/client/', { password: 'drovo-demo' });
  expect(await isOpen(cover)).toBe(false);
  await town.close();
});

/*
 * Sends pictures and videos into a running town, as JSON with data addresses or as forms to the
 * upload server, then reads back what the profile shows. Three things are followed: repeats after
 * a lost answer, refusals that must leave the stored state alone, and files that disappear with
 * their last use. Each test opens its own town and closes it at the end. The tiny files made here
 * hold little more than a header, and their width tells one from another.
 */
import { MOST_PHOTOS } from '../../contract/words.ts';
import { openTown } from '../testing.ts';

/** As much of a JPEG as tells its measures: so many pixels wide and one high. */
const jpeg = (width: number): Buffer => Buffer.from([0xff, 0xd8, 0xff, 0xc0, 0, 17, 8, 0, 1, width >> 8, width & 255]);
/**
 * The label says JPEG whatever the bytes are; the moving PNG and WebP further down are sent under
 * it too.
 */
const dataAddress = (data: Buffer): string => `data:image/jpeg;base64,${data.toString('base64')}`;
/**
 * Two widths are two different pictures, the same width is the same picture again. A width of 300
 * is written as the bytes 1 and 44, since 300 = 256 + 44.
 */
const picture = (width: number): string => dataAddress(jpeg(width));

test('each gallery of an account holds 12 photos, and one that is sent or deleted again since the answer got lost is there once, or gone', async () => {
  const town = await openTown();
  const bartek = await town.as('bartek');
  const add = async (side: string, number: number) => (await bartek('POST', `/user/photo/?type=${side}`, { picture: picture(number) })).status;
  const count = async (side: string) => (await bartek('GET', '/user/photo/')).photos.filter((photo: Record<string, boolean>) => photo[side]).length;
  const before = await count('drovante');
  // Starts at the number of photos already there. With 3 it would add the widths 3 to 11, nine new
  // pictures, and reach 12.
  for (let number = before; number < MOST_PHOTOS; number++) expect(await add('drovante', number)).toBe('ok');
  // The gallery is full by now. Its last picture sent again is still ok, a new one is refused, and
  // that same new one fits on the client side, which is counted separately.
  expect([await add('drovante', MOST_PHOTOS - 1), await add('drovante', 99), await add('client', 99)]).toEqual(['ok', 'error', 'ok']);
  expect([await count('drovante'), await count('client')]).toEqual([MOST_PHOTOS, 1]);
  const [{ id }] = (await bartek('GET', '/user/photo/')).photos;
  const remove = async () => (await bartek('DELETE', `/user/photo/${id}?type=drovante`)).status;
  // Deleting twice is answered with ok twice but takes away one photo.
  expect([await remove(), await remove(), await count('drovante')]).toEqual(['ok', 'ok', MOST_PHOTOS - 1]);
  await town.close();
});

test('a promo video that is refused leaves the stored one as it was; one that arrives has the covers sent before, and 40 characters of title', async () => {
  const town = await openTown();
  const [bartek, ola] = [await town.as('bartek'), await town.as('ola')];
  // The raw uploads below need a token for their header, which `town.as` doesn't hand out.
  const { token } = town.control.signIn('bartek');
  const upload = async (body: FormData | string, headers = {}): Promise<string> => {
    const reply = await fetch(`http://127.0.0.1:${town.ports.upload}/api/upload/promo-video/`, {
      method: 'POST', headers: { authorization: `Bearer ${token}`, ...headers }, body,
    });
    // A reply without a status counts as ok; a refusal brings its own.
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
  // Texts and covers for the next video are sent ahead. They must not show while the present video
  // stays, which the comparisons with `before` prove.
  await bartek('PUT', '/user/profile/promo/video/waiting', { title: 'new', rotate: 90, coverHorizontal: picture(1) });
  await bartek('POST', '/promo/video/processing/before');
  expect([await send('<script>'), await shown()]).toEqual(['validation', before]);
  // The file starts like the one accepted below, but the closing boundary is missing. So it is the
  // broken-off upload that gets refused, not the kind of file.
  const cutOff = '--end\r\nContent-Disposition: form-data; name="file"; filename="name.mp4"\r\n\r\n\0\0\0\x18ftypmp42';
  expect([await upload(cutOff, { 'content-type': 'multipart/form-data; boundary=end' }), await shown()]).toEqual(['validation', before]);
  expect(await bartek('GET', '/share/promo-video')).toMatchObject({ state: 'ready', url: before.path_promo_video });

  const told = async () => (await ola('GET', '/user/notification')).notifications.length;
  await ola('POST', '/user/favourite/2');
  // Counted after Ola has begun to follow Bartek, so the one notification more at the end can come
  // from the new video alone.
  const news = await told();
  expect(await send('\0\0\0\x18ftypmp42')).toBe('ok');
  const after = await shown();
  // Again, since the answer got lost: the covers stay, and nobody hears of it twice.
  expect([await send('\0\0\0\x18ftypmp42'), await shown(), await told()]).toEqual(['ok', after, news + 1]);
  // 45 characters were sent with the file, 40 are kept, and they replace the title "new" that was
  // sent ahead.
  expect(after.promo.title).toBe('x'.repeat(40));
  // The small cover sent ahead has outlived two refused uploads and now belongs to the new video.
  expect(after.path_promo_small).not.toBe(before.path_promo_small);
  await town.close();
});

test('a picture of 12 MB is taken wherever it comes in, and none that fills the memory of everybody who sees it, or flashes', async () => {
  const town = await openTown();
  const { token } = town.control.signIn('bartek');
  const bartek = town.asToken(token);
  const upload = async (path: string, file: Buffer) => {
    const form = new FormData();
    form.append('file', new Blob([new Uint8Array(file)]), 'photo.jpg');
    const reply = await fetch(`http://127.0.0.1:${town.ports.upload}/api/upload/${path}/`, {
      method: 'POST', headers: { authorization: `Bearer ${token}` }, body: form,
    });
    // The reply is spread last, so a status of its own replaces the assumed ok.
    return { status: 'ok', ...await reply.json() };
  };
  // Seven ways in for a picture: five take a data address in JSON, two take a form at the upload
  // server. A new way belongs in this list to be held to the same limits.
  const send: ((file: Buffer) => Promise<{ status: string }>)[] = [
    file => bartek('PUT', '/user/profile/picture/', { picture: dataAddress(file) }),
    file => bartek('PUT', '/user/profile/cover/', { picture: dataAddress(file) }),
    file => bartek('POST', '/user/photo/?type=client', { picture: dataAddress(file) }),
    file => bartek('PUT', '/user/profile/promo/', { picture: dataAddress(file) }),
    file => bartek('POST', '/chat/file/', { file: dataAddress(file) }),
    file => upload('promo-story', file),
    file => upload('community', file),
  ];
  // One true or false for each way, in the order of `send`, so a failed comparison shows which way
  // differs.
  const answers = (file: Buffer) => Promise.all(send.map(async way => (await way(file)).status === 'ok'));
  const [taken, refused] = [send.map(() => true), send.map(() => false)];
  // `Buffer.concat` with a total length fills up with zeros: a few header bytes become a file of
  // exactly 12 MB.
  expect(await answers(Buffer.concat([jpeg(4096)], 12 * 1024 * 1024))).toEqual(taken);
  // The opposite case: a file of a few bytes that claims 16,000 pixels of width, so its measures
  // refuse it and not its size.
  expect(await answers(jpeg(16_000))).toEqual(refused);
  const moving = {
    png: '89504e470d0a1a0a 0000000d49484452 00000001 00000001 0806000000 00000000 00000008 6163544c 00000002',
    webp: '52494646 00000000 57454250 56503858 0a000000 02000000 000000 000000',
  };
  for (const [type, bytes] of Object.entries(moving)) {
    const file = Buffer.from(bytes.replaceAll(' ', ''), 'hex');
    expect([type, await answers(file)]).toEqual([type, refused]);
  }
  // The status is "error" and not the "validation" of an unusable picture: a stranger is turned
  // away before the picture is judged.
  expect((await town.stranger('PUT', '/user/profile/cover/', { picture: dataAddress(Buffer.alloc(2_000_000)) })).status).toBe('error');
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
  // An address that is merely mentioned in a description doesn't keep the file: it is gone below
  // all the same.
  await bartek('PUT', '/user/profile/', { description: photo.path });
  await ola('DELETE', `/user/photo/${photo.id}?type=client`);
  await ola('POST', '/delete/account/client/', { password: 'drovo-demo' });
  // Avatar and cover show the same picture, yet Ola's address closes with her account while
  // Bartek's stays open until he leaves too.
  expect([await isOpen(photo.path), await isOpen(avatar), await isOpen(cover)]).toEqual([false, false, true]);
  await bartek('POST', '/delete/account/client/', { password: 'drovo-demo' });
  expect(await isOpen(cover)).toBe(false);
  await town.close();
});

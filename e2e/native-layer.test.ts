// What a phone's native layer does, done by the browser: cameras, galleries, uploads, card payments.
import type { Page } from '@playwright/test';
import type { Servers } from '../scripts/servers.ts';
import { expect, test } from './support/test.ts';

/**
 * Events stay in the order in which they arrived, which the tests compare as well.
 */
type Heard = [event: string, payload: unknown][];
/**
 * What the tests use of the plugin. The object itself lives in the page, so it can be reached only
 * from within evaluate().
 */
interface Plugin {
  clear(options: { command: string }): Promise<void>;
  upload(request: object): Promise<void>;
  addListener(event: string, handler: (payload: unknown) => void): Promise<unknown>;
}
declare const Capacitor: { Plugins: { Clearnotification: Plugin; Preferences: { set(entry: object): Promise<void> } } };
declare const heard: Heard;

/**
 * Has to run before the order whose events are wanted, since earlier ones are not recorded. A
 * reload of the page loses the list, and a second call would start a new one.
 */
const hear = (page: Page, ...events: string[]): Promise<void> =>
  page.evaluate(async (names) => {
    const all: Heard = [];
    // The global and the handlers share one array, so a later evaluate() reads what has been
    // pushed in the meantime.
    Object.assign(globalThis, { heard: all });
    for (const name of names) await Capacitor.Plugins.Clearnotification.addListener(name, (payload) => all.push([name, payload]));
  }, events);

/**
 * Puts the values into Preferences as JSON and then gives the command, so they are in place when
 * it starts.
 */
const order = (page: Page, command: string, values: Record<string, unknown> = {}): Promise<void> =>
  page.evaluate(async ([word, entries]) => {
    for (const [key, value] of Object.entries(entries)) await Capacitor.Plugins.Preferences.set({ key, value: JSON.stringify(value) });
    // The promise is not awaited: the test has to go on at once to press the buttons of what the
    // command opens.
    void Capacitor.Plugins.Clearnotification.clear({ command: word });
  }, [command, values] as const);

/** Somebody's token, and what the backend tells them. */
function signIn({ control, ports }: Servers, nick: string) {
  const { token } = control.signIn(nick);
  // Asks the server directly with the person's token, so the answers do not depend on what the
  // page shows or remembers.
  const ask = async (path: string) => {
    const reply = await fetch(`http://127.0.0.1:${ports.rest}/en/api${path}`, { headers: { Authorization: `Bearer ${token}` } });
    return reply.json();
  };
  return { token, ask };
}

test('Bartek records a promo video, and it is his once it has been sent', async ({ person, servers }) => {
  const page = await person('bartek');
  const bartek = signIn(servers, 'bartek');
  // Failures are listened for too, so that a failed upload shows up in the list as its last
  // answer.
  await hear(page, 'promo_video_new_file', 'upload_progress', 'upload_error', 'promo_video_uploaded');

  await order(page, 'open_video_promo_movie_recorder');
  await page.getByRole('button', { name: 'Record', exact: true }).click();
  // A busy machine draws no picture in less.
  await expect(page.getByRole('timer')).toHaveText(/0:0[4-9]/);
  await page.getByRole('button', { name: 'Stop recording' }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  // The blob address is valid only in the page that made it, which is why the upload below is
  // started in there as well.
  await expect.poll(() => page.evaluate(() => heard)).toEqual([['promo_video_new_file', { url: expect.stringContaining('blob:') }]]);

  const send = (token: string) => page.evaluate(([Authorization, uploadUrl]) => {
    const { url } = heard[0]![1] as { url: string };
    const params = { module: 'promo_video', user_id: 1, title: 'Evening walk', width: 1280, height: 720, url, uploadUrl };
    return Capacitor.Plugins.Clearnotification.upload({ fileKey: 'file', fileName: 'name.mp4', headers: { Authorization }, params });
  }, [`Bearer ${token}`, `http://127.0.0.1:${servers.ports.upload}/api/upload/promo-video/`] as const);

  await send(bartek.token);
  // The list is read without polling, so upload() must not resolve before its last event is out.
  // The first entry is the recording; the rest belongs to the upload.
  const [, ...answers] = await page.evaluate(() => heard);
  // With two steps of progress the answers are progress, progress, uploaded, and slice(0, -1)
  // leaves the two. The numbers sit in prg as a JSON string of their own.
  const progress = answers.slice(0, -1).map(([, payload]) => JSON.parse((payload as { prg: string }).prg));
  // The last progress has to be the full size, not just close to it.
  expect(progress.at(-1).loaded).toBe(progress.at(-1).total);
  expect(answers.at(-1)![0]).toBe('promo_video_uploaded');
  const { user } = await bartek.ask('/user/profile/');
  expect(user.promo).toMatchObject({ title: 'Evening walk', width: 1280, height: 720 });

  const playable = await page.evaluate(async (src) => {
    // Muted, the video may play without anybody having clicked on the page.
    const video = Object.assign(document.createElement('video'), { src, muted: true });
    // play() rejects for a file that the browser cannot decode, so a damaged upload fails here.
    await video.play();
    return video.videoWidth;
  }, user.path_promo_video_webm);
  expect(playable).toBe(1280);
});

test('a video that the server does not take is reported as failed', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/401/);
  const page = await person('eva');
  const eva = signIn(servers, 'eva');
  await hear(page, 'upload_error', 'cover_video_uploaded');
  const send = (content: string, token: string) => page.evaluate(([text, Authorization, uploadUrl]) => {
    const url = URL.createObjectURL(new Blob([text!], { type: 'video/mp4' }));
    const params = { module: 'cover_video_2', order_position: 2, url, uploadUrl };
    return Capacitor.Plugins.Clearnotification.upload({ fileKey: 'file', fileName: 'name.mp4', headers: { Authorization }, params });
  }, [content, `Bearer ${token}`, `http://127.0.0.1:${servers.ports.upload}/api/upload/cover-video/`]);

  // Two different refusals: first a valid token with content that is no video, which is answered
  // with status 200 all the same, then content that starts like an MP4 with a token that nobody
  // has. So the status alone does not tell whether a video was taken.
  await send('no video at all', eva.token);
  await send('0000ftypisom', 'nobody');
  expect(await page.evaluate(() => heard)).toEqual([
    ['upload_error', { module: 'cover_video_2', code: 200 }],
    ['upload_error', { module: 'cover_video_2', code: 401 }],
  ]);
  // Positions count from 1 and the array from 0: videos[1] is the cover with order_position 2, and
  // it must still be empty.
  expect((await eva.ask('/user/profile/')).user.videos[1].video.path).toBeNull();
});

test('a story that could not be sent can be sent again, and one that is cancelled is gone, whether it has arrived or not', async ({ person, servers, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/);
  const page = await person('eva');
  const eva = signIn(servers, 'eva');
  await hear(page, 'new_promo_stories', 'hide_loader_promo_stories', 'closed_activity_video_recorder');
  await order(page, 'open_video_promo_stories_recorder', { token: eva.token });

  await page.getByRole('radio', { name: 'Picture' }).click();
  await page.getByRole('button', { name: 'Take a photo' }).click();
  // Only the first attempt is cut off. The next Send passes with the same picture, without taking
  // it again.
  await page.route('**/api/upload/**', (route) => route.abort(), { times: 1 });
  await page.getByRole('button', { name: 'Send' }).click();
  await expect(page.getByRole('alert')).toHaveText('File cannot be sent, try again.');
  // The aborted request never reached the server, so there must be no story.
  expect((await eva.ask('/my-account/promo-stories')).stories).toEqual([]);

  await page.getByRole('button', { name: 'Send' }).click();
  // Only the names are compared, in their order: the recorder closes after the story is reported.
  await expect.poll(() => page.evaluate(() => heard.map(([event]) => event)))
    .toEqual(['new_promo_stories', 'hide_loader_promo_stories', 'closed_activity_video_recorder']);
  const stories = async () => (await eva.ask('/my-account/promo-stories')).stories;
  expect(await stories()).toMatchObject([{ content_type: 'photo', width: 1280, height: 720 }]);

  await order(page, 'open_video_promo_stories_recorder');
  await page.getByRole('radio', { name: 'Picture' }).click();
  await page.getByRole('button', { name: 'Take a photo' }).click();
  const { promise: arrived, resolve: arrive } = Promise.withResolvers<void>();
  // The server gets the story, but the page is left without an answer: the route neither fulfils
  // nor aborts the request. To the page it is still being sent when Close is clicked.
  await page.route('**/api/upload/**', (route) => route.fetch().then(() => arrive()), { times: 1 });
  await page.getByRole('button', { name: 'Send' }).click();
  await arrived;
  // Makes sure that the second story is stored already, or the cancelling below would prove
  // nothing.
  expect(await stories()).toHaveLength(2);
  await page.locator('dialog').getByRole('button', { name: 'Close' }).click();
  // Closing has to take the story back from the server, which needs a moment; the first one stays.
  await expect.poll(stories).toHaveLength(1);
});

test('Ola pays with a card that is declined, then with one that is accepted', async ({ person, servers }) => {
  const page = await person('ola');
  const ola = signIn(servers, 'ola');
  await hear(page, 'payment_done');
  await order(page, 'open_payment_stripe', { token: ola.token, value: 10, session: 'cs_test_1' });
  await page.getByRole('radio', { name: 'Is declined' }).click();
  await page.getByRole('button', { name: 'Pay $10.00' }).click();
  await expect(page.getByRole('alert')).toHaveText('The card was declined. Choose another one.');
  // The refused card leaves the balance at 20; the accepted one adds 10 and makes it 30.
  expect((await ola.ask('/wallet/')).wallet.value).toBe(20);

  await page.getByRole('radio', { name: 'Is accepted' }).click();
  await page.getByRole('button', { name: 'Pay $10.00' }).click();
  // One event in all: the declined attempt must not have reported a payment.
  await expect.poll(() => page.evaluate(() => heard)).toEqual([['payment_done', undefined]]);
  expect((await ola.ask('/wallet/')).wallet.value).toBe(30);
});

test('A call shows over the open camera, which is there again with its picture after the no, and gone after the yes', async ({ person, servers }) => {
  const page = await person('bartek');
  await page.waitForLoadState('networkidle');
  await order(page, 'open_profile_image');
  await page.getByRole('button', { name: 'Take a photo' }).click();
  const [camera, call] = [page.locator('dialog'), page.locator('incoming-connection')];
  // The pending call has to be on the server before the push tells bartek of it. The camera must
  // give way to the call, or its dialog would cover the buttons.
  const ring = async () => {
    servers.control.pendingConnection('ola', 'bartek');
    servers.control.push('bartek', { additionalData: { extras: { type: 'start-video' } } });
    await expect(call).toContainText('ola');
    await expect(camera).toBeHidden();
  };
  await ring();
  await call.getByRole('button', { name: 'Decline' }).click();
  // Done belongs to a picture that has been taken, so seeing it shows that the photo outlived the
  // call.
  await expect(camera.getByRole('button', { name: 'Done' })).toBeVisible();
  await ring();
  await call.getByRole('button', { name: 'Accept' }).click();
  await expect(page).toHaveURL(/video-chat-module$/);
  // A count of 0 asks for more than being hidden: the dialog has to be gone from the page.
  await expect(camera).toHaveCount(0);
});

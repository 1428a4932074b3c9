import { TestBed } from '@angular/core/testing';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import { ApiPhoto } from '../../core/requests/api-photo';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { Listeners } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeEventChannel } from '../../platform/native-events';
import { ApiPromoVideo } from '../../promo/shared/api-promo-video';
import { Toasts } from '../../ui/toasts';
import { Media } from './media.service';
import { PhotoUploads } from './photo-uploads.service';
import { Uploads } from './uploads.service';

const settle = () => new Promise(resolve => setTimeout(resolve));
let said: string[];
let server: Listeners<Record<string, unknown>>;
let sent: object[];
let save: (picture: string) => Promise<unknown>;

beforeEach(() => {
  said = [];
  sent = [];
  server = new Listeners();
  // jsdom draws nothing.
  vi.stubGlobal('createImageBitmap', async () => ({ width: 40, height: 30, close: () => undefined }));
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue({ fillRect: () => undefined, drawImage: () => undefined } as never);
  vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementation(done => done(new Blob(['drawn'])));
  Object.assign(URL, { createObjectURL: () => 'blob:photo', revokeObjectURL: () => undefined });

  const say = async (text: string) => void said.push(text);
  TestBed.configureTestingModule({
    providers: [
      { provide: Toasts, useValue: { show: say, failure: (_: unknown, text: string) => say(text) } },
      { provide: SocketChannel, useValue: { on: server.add.bind(server) } },
      { provide: KeyValueStore, useValue: { get: async () => 'token' } },
      { provide: UserProvider, useValue: { currentUser: () => ({ id: 1 }), getMyAccountAndData: async () => undefined } },
      { provide: ApiPromoVideo, useValue: { promoVideoProcessing: async () => undefined } },
      { provide: ApiPhoto, useValue: { save: (picture: string) => save(picture) } },
    ],
  });
  vi.spyOn(TestBed.inject(NativeBridge), 'send').mockReturnValue();
  vi.spyOn(TestBed.inject(NativeBridge), 'upload').mockImplementation(params => void sent.push(params));
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('a picked photo goes to the latest who asked, and nobody waits for a picker that was closed', async () => {
  const [media, phone] = [TestBed.inject(Media), TestBed.inject(NativeEventChannel)];
  const answer = (content: string) => phone.deliver('avatar_new_file', { content });

  const [earlier, latest] = [media.pick('avatar', 'camera'), media.pick('avatar', 'gallery')];
  answer('data:image/jpeg;base64,AAAA');
  answer('data:image/jpeg;base64,BBBB');
  expect([await earlier, (await latest)?.size]).toEqual([null, 5]);

  const closed = media.pick('avatar', 'camera');
  answer('');
  expect(await closed).toBeNull();

  const signedOut = media.pick('avatar', 'camera');
  TestBed.inject(EventBus).publish('session:ended');
  expect(await signedOut).toBeNull();
});

test('a video ends once in its own place, whether the phone or the server tells first', async () => {
  const [uploads, phone] = [TestBed.inject(Uploads), TestBed.inject(NativeEventChannel)];
  const end = uploads.start();
  const video = { url: 'blob:video' };
  await Promise.all([uploads.send('cover_video_1', video), uploads.send('cover_video_2', video), uploads.send('cover_video_1', video)]);
  expect(sent).toMatchObject([{ module: 'cover_video_1', order_position: 1, user_id: 1 }, { module: 'cover_video_2', order_position: 2 }]);

  const advance = (loaded: number, lengthComputable = true) =>
    phone.deliver('upload_progress', { type: 'progress', module: 'cover_video_1', prg: JSON.stringify({ lengthComputable, loaded, total: 200 }) });
  advance(99);
  expect(uploads.progress('cover_video_1')).toEqual({ percentageValue: 50, indeterminate: false });
  advance(200);
  server.deliver('cover_video_uploaded', { order_position: 1 });
  phone.deliver('cover_video_uploaded', { order_position: 1 });
  advance(200);
  expect([uploads.progress('cover_video_1'), uploads.progress('cover_video_2')]).toEqual([undefined, { percentageValue: 0, indeterminate: false }]);

  phone.deliver('upload_error', { module: 'cover_video_2', code: 3 });
  server.deliver('cover_video_upload_failed', { order_position: 2 });
  expect(uploads.progress('cover_video_2')).toBeUndefined();
  expect(said).toEqual([
    'trwaPrzesylanieFilmu', 'trwaPrzesylanieFilmu', 'wysylaszTerazInnyPlik', 'serwerPrzerabiaWlasnieTwojPlik', 'Przeslano', 'niePrzeslanoPliku',
  ]);

  // Begun before the app was loaded anew.
  phone.deliver('upload_progress', { type: 'progress', module: 'promo_video', prg: '{"lengthComputable":true,"loaded":50,"total":100}' });
  expect(uploads.progress('promo_video')?.percentageValue).toBe(50);
  phone.deliver('promo_video_uploaded');
  expect([uploads.progress('promo_video'), said.at(-1)]).toEqual([undefined, 'Przeslano']);

  // The next one is on its way when the server is done with the one before.
  await uploads.send('promo_video', video);
  server.deliver('promo_video_uploaded', {});
  expect(uploads.progress('promo_video')).toEqual({ percentageValue: 0, indeterminate: false });
  // The page has slept while the phone told of the rest.
  server.deliver('promo_video_uploaded', {});
  expect(uploads.progress('promo_video')).toBeUndefined();
  end();
});

test('a sent video whose answer got lost turns up while another one is on its way: that one still ends by itself', async () => {
  const [uploads, phone] = [TestBed.inject(Uploads), TestBed.inject(NativeEventChannel)];
  const end = uploads.start();
  const advance = (loaded: number) =>
    phone.deliver('upload_progress', { type: 'progress', module: 'promo_video', prg: JSON.stringify({ lengthComputable: true, loaded, total: 100 }) });
  await uploads.send('promo_video', { url: 'blob:first' });
  advance(100);
  phone.deliver('upload_error', { module: 'promo_video', code: 3 });
  await uploads.send('promo_video', { url: 'blob:second' });
  advance(30);
  server.deliver('promo_video_uploaded', {});
  expect(uploads.progress('promo_video')?.percentageValue).toBe(30);
  phone.deliver('upload_error', { module: 'promo_video', code: 3 });
  expect([uploads.progress('promo_video'), said.at(-1)]).toEqual([undefined, 'niePrzeslanoPliku']);
  end();
});

test('photos that still wait when somebody signs out are not sent for the next user', async () => {
  const uploads = TestBed.inject(PhotoUploads);
  const end = uploads.start();
  const saving: (() => void)[] = [];
  save = () => new Promise<void>(resolve => saving.push(resolve));
  const all = uploads.addToGallery('client', [new Blob(['a']), new Blob(['b'])]);
  await vi.waitFor(() => expect(saving).toHaveLength(1));
  expect([uploads.at('client').length, uploads.at('drovante').length]).toEqual([2, 0]);
  end();
  saving[0]!();
  await all;
  await settle();
  expect([saving.length, uploads.at('client'), uploads.progress()]).toEqual([1, [], null]);
});

import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import type { ShareVideoReply } from '@contract/replies';
import { Layers } from '../../core/panels/layers';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { Uploads } from '../../media/shared/uploads.service';
import { Downloads } from '../../platform/downloads';
import { ENVIRONMENT, readEnvironment } from '../../platform/environment';
import { Sharing } from '../../platform/sharing';
import { Toasts } from '../../ui/toasts';
import { ApiSharing } from './api-sharing';
import { ProfileSharing } from './profile-sharing.service';

let replies: ShareVideoReply[];
let load: (address: string, name: string, headers: HeadersInit) => Promise<File>;
let said: string[];

beforeEach(() => {
  said = [];
  const nextReply = async () => replies.shift();
  TestBed.configureTestingModule({
    providers: [
      { provide: ENVIRONMENT, useValue: { ...readEnvironment(), apiServerURL: 'https://drovo.test:93' } },
      { provide: KeyValueStore, useValue: { get: async () => 'secret' } },
      { provide: UserProvider, useValue: { currentUser: () => ({ id: 1, nick: '../ż.b c', path_promo_video: 'a.mp4' }) } },
      {
        provide: ApiSharing,
        useValue: { sharePromoVideo: nextReply, sharePromoVideoInstagram: nextReply, promoVideoProcessingInstagram: async () => undefined },
      },
      { provide: Uploads, useValue: { progress: () => undefined } },
      { provide: Layers, useValue: { open: async () => 'save' } },
      { provide: Downloads, useValue: { load: (...asked: Parameters<typeof load>) => load(...asked), keep: async () => 'DCIM/Camera' } },
      { provide: Sharing, useValue: { takers: async () => [], shareFile: async () => undefined } },
      { provide: TranslateService, useValue: { instant: (key: string) => key } },
      { provide: Toasts, useValue: { show: async (text: string) => void said.push(text), failure: async (_: unknown, text: string) => void said.push(text) } },
    ],
  });
});

test.each([
  ['https://drovo.test:93/media/a.mp4', { Authorization: 'Bearer secret' }],
  ['https://drovo.test:3000/uploads/a', { Authorization: 'Bearer secret' }],
  ['https://drovo.test.evil.test:93/media/a.mp4', {}],
])('the promo video at %s is fetched with %j, and its name holds nothing that a path could', async (url, proof) => {
  replies = [{ state: 'ready', url }];
  const asked: unknown[][] = [];
  load = async (...all) => {
    asked.push(all);
    return new File([], 'a');
  };
  await TestBed.inject(ProfileSharing).shareVideo();
  expect(asked).toEqual([[url, expect.stringMatching(/^PromoStory__ż_b_c_\d{13}\.mp4$/), proof]]);
  expect(said).toEqual(['plikZapisanyWFolderze DCIM/Camera']);
});

test('a video that the server has rendered for Instagram, but that breaks off on its way, leaves no bar and is not said to be saved', async () => {
  const sharing = TestBed.inject(ProfileSharing);
  replies = [{ state: 'empty', doProcessing: true }, { state: 'ready', url: 'https://drovo.test:93/media/a.mp4' }];
  const shown: unknown[] = [];
  load = async () => {
    shown.push(sharing.instagram());
    throw new Error('offline');
  };
  await sharing.shareOnInstagram();
  expect([shown, sharing.instagram(), said]).toEqual([['loading'], null, ['nieUdalosieUdostepnic']]);
});

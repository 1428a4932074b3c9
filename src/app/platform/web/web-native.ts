import { inject, Service } from '@angular/core';
import { Haptics, ImpactStyle } from '@capacitor/haptics';
import { injectLater } from '../inject-later';
import type { End } from '../listeners';
import type { NativeCommands, NativeUploadRequest } from '../native-bridge';
import { Screen } from '../screen';
import { noticeLeave } from './notice-leave';

/** The native layer's stand-in in a browser: gives each command to the part that does it, loaded when first needed. */
@Service()
export class WebNative {
  private readonly pickers = injectLater(() => import('./pickers').then(file => file.Pickers));
  private readonly uploader = injectLater(() => import('./uploader').then(file => file.Uploader));
  private readonly payments = injectLater(() => import('./payments').then(file => file.Payments));
  private readonly notices = injectLater(() => import('./notices').then(file => file.Notices));
  private readonly screen = inject(Screen);
  private unlocked: End | null = null;

  /** Commands that are missing here concern a phone's own screens. */
  private readonly answers: Partial<Record<keyof NativeCommands, (argument: string) => unknown>> = {
    'lock': () => {
      this.unlocked?.();
      this.unlocked = null;
    },
    'unlock': () => this.unlocked ??= this.screen.keepLit(),
    // Before the first tap a browser refuses, and complains.
    'vibrate-light': () => navigator.userActivation?.hasBeenActive && Haptics.impact({ style: ImpactStyle.Light }),
    'connection_push_create': () => this.notices().then(notices => notices.showConnection()),
    'connection_push_update': () => this.notices().then(notices => notices.showConnection()),
    'connection_push_delete': () => this.notices().then(notices => notices.hideConnection()),

    'open_profile_image': () => this.pickers().then(pickers => pickers.avatar('camera')),
    'open_profile_image_gallery_only': () => this.pickers().then(pickers => pickers.avatar('gallery')),
    'open_gallery_recorder': () => this.pickers().then(pickers => pickers.photos('camera')),
    'open_gallery_recorder_gallery_only': () => this.pickers().then(pickers => pickers.photos('gallery')),
    'open_cover_image': () => this.pickers().then(pickers => pickers.coverImage('camera')),
    'open_cover_image_gallery_only': () => this.pickers().then(pickers => pickers.coverImage('gallery')),
    'open_cover_video_recorder': () => this.pickers().then(pickers => pickers.coverVideo()),
    'open_video_promo_movie_recorder': () => this.pickers().then(pickers => pickers.promoVideo('camera')),
    'open_video_promo_movie_recorder_gallery_only': () => this.pickers().then(pickers => pickers.promoVideo('gallery')),
    'open_video_promo_stories_recorder': () => this.pickers().then(pickers => pickers.story()),
    'open_photo': address => this.pickers().then(pickers => pickers.show(address)),

    'open_payment_stripe': () => this.payments().then(payments => payments.pay('payment_done')),
    'open_payment_fondy': () => this.payments().then(payments => payments.pay('payment_done_fondy')),
  };

  async clear(command: string | number): Promise<void> {
    const [, word, argument = ''] = /^([^,]*),?(.*)$/s.exec(String(command))!;
    const answer = this.answers[word as keyof NativeCommands];
    if (answer) await answer(argument);
    else if (!word!.startsWith('open_') && noticeLeave() === 'granted') (await this.notices()).clear(word!);
  }

  async upload(request: NativeUploadRequest): Promise<void> {
    await (await this.uploader()).upload(request);
  }
}

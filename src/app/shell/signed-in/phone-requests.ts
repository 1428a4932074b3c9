import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { Downloads } from '../../platform/downloads';
import type { End } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { savedIn, Toasts } from '../../ui/toasts';

/** "mp4" of ".../story.mp4?x=1"; anything but a picture or a film is taken for one of these. */
function storyExtension(address: string): string {
  const [, extension = ''] = /\.(\w+)(?:[?#].*)?$/.exec(address) ?? [];
  return ['jpg', 'jpeg', 'png', 'webp', 'mp4', 'webm', 'mov'].find(known => known === extension.toLowerCase()) ?? 'mp4';
}

/** What any screen may want of the phone: a file in the gallery. */
@Service()
export class PhoneRequests implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly downloads = inject(Downloads);
  private readonly native = inject(NativeBridge);
  private readonly nativeStore = inject(NativeStore);
  private readonly translate = inject(TranslateService);
  private readonly toasts = inject(Toasts);

  start(): End {
    return this.bus.subscribe('download:promo-story', address => void this.downloadStory(address));
  }

  private async downloadStory(address: string): Promise<void> {
    void this.toasts.show('rozpoczetoPobieranie');
    const name = `PromoStory_${Date.now()}.${storyExtension(address)}`;
    try {
      const folder = await this.downloads.save(address, name);
      if (folder === null) return;
      await this.toasts.show(savedIn(folder, this.translate));
      await this.nativeStore.set('downloaded_promo_story', name);
      this.native.send('downloaded_promo_story');
    } catch (error) {
      await this.toasts.failure(error);
    }
  }
}

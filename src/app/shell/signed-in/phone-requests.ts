import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Platform } from '@ionic/angular';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { Downloads } from '../../platform/downloads';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { Permissions } from '../../platform/permissions';
import { savedIn, Toasts } from '../../ui/toasts';
import { ApiDevice } from '../api-device';

/** "mp4" of ".../story.mp4?x=1"; anything but a picture or a film is taken for one of these. */
function storyExtension(address: string): string {
  const [, extension = ''] = /\.(\w+)(?:[?#].*)?$/.exec(address) ?? [];
  return ['jpg', 'jpeg', 'png', 'webp', 'mp4', 'webm', 'mov'].find(known => known === extension.toLowerCase()) ?? 'mp4';
}

/** What any screen may want of the phone: permissions, a file in the gallery. */
@Service()
export class PhoneRequests implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly permissions = inject(Permissions);
  private readonly api = inject(ApiDevice);
  private readonly downloads = inject(Downloads);
  private readonly native = inject(NativeBridge);
  private readonly nativeStore = inject(NativeStore);
  private readonly translate = inject(TranslateService);
  private readonly toasts = inject(Toasts);
  /** iOS and browsers ask when something is used for the first time. */
  private readonly asksAhead = inject(Platform).is('hybrid') && inject(Platform).is('android');

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('check:permissions', () => void this.askAhead()),
      this.bus.subscribe('download:promo-story', address => void this.downloadStory(address)),
    );
    return () => subscriptions.end();
  }

  private async askAhead(): Promise<void> {
    if (!this.asksAhead) return;
    await this.permissions.request('photos', 'camera', 'microphone', 'location');
    const location = await this.permissions.state('location').catch(() => 'denied');
    if (location === 'granted') await this.api.setGpsClientAgree().catch(() => undefined);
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

import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Downloads } from '../../platform/downloads';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { savedIn, Toasts } from '../../ui/toasts';
import type { PlayableStory } from '../shared/playable-story';

/** "mp4" of ".../story.mp4?x=1"; anything but a picture or a film is taken for one of these. */
function storyExtension(address: string): string {
  const [, extension = ''] = /\.(\w+)(?:[?#].*)?$/.exec(address) ?? [];
  return ['jpg', 'jpeg', 'png', 'webp', 'mp4', 'webm', 'mov'].find(known => known === extension.toLowerCase()) ?? 'mp4';
}

/** Puts own stories into the phone's gallery. */
@Service()
export class StoryFiles {
  private readonly downloads = inject(Downloads);
  private readonly native = inject(NativeBridge);
  private readonly nativeStore = inject(NativeStore);
  private readonly translate = inject(TranslateService);
  private readonly toasts = inject(Toasts);

  async save({ content_type, path_original }: PlayableStory): Promise<void> {
    const address = content_type === 'photo' ? path_original : path_original.replace('.mp4', '_s.mp4');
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

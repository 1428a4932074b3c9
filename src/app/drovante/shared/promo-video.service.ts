import { computed, inject, Service } from '@angular/core';
import { UserProvider } from '../../core/users/user-provider';
import { Media } from '../../media/shared/media.service';
import { PICTURE_SOURCES } from '../../media/shared/own-avatar.service';
import { Uploads } from '../../media/shared/uploads.service';
import { Choices } from '../../ui/choices/choices.service';

/** The own promo video: picked or recorded, and sent as it is. */
@Service()
export class PromoVideo {
  private readonly choices = inject(Choices);
  private readonly media = inject(Media);
  private readonly uploads = inject(Uploads);
  private readonly user = inject(UserProvider).currentUser;

  /** Undefined while none is on its way. */
  readonly progress = computed(() => this.uploads.progress('promo_video'));

  async change(): Promise<void> {
    if (!this.uploads.isFree('promo_video')) return;
    const source = await this.choices.ask('wybierzZrodlo', PICTURE_SOURCES);
    const video = source && await this.media.pickVideo('promoVideo', source);
    if (!video) return;
    const { title, hash_tags } = this.user().promo ?? {};
    await this.uploads.send('promo_video', { ...video, title, hash_tags });
  }
}

import { computed, inject, Service } from '@angular/core';
import { Layers } from '../../core/panels/layers';
import { Overlays } from '../../core/panels/overlays';
import { Uploads } from '../../media/shared/uploads.service';

/** The ways to the editor of the own promo video. Each answers once that has closed. */
@Service()
export class PromoVideoEditor {
  private readonly layers = inject(Layers);
  private readonly overlays = inject(Overlays);
  private readonly uploads = inject(Uploads);

  /** Of a new video on its way to the server; undefined while there is none. */
  readonly progress = computed(() => this.uploads.progress('promo_video'));

  open(): Promise<void> {
    return this.layers.open('modal-profile-preview',
      () => import('../modal-profile-preview/modal-profile-preview.page').then(m => m.ModalProfilePreviewPage), { kind: 'page' });
  }

  /** For who has no promo video yet and wants what comes after it. */
  async offer(): Promise<void> {
    const isWanted = await this.overlays.modal<boolean>(
      () => import('../modal-empty-promo-video/modal-empty-promo-video.page').then(m => m.ModalEmptyPromoVideoPage),
      { cssClass: ['web-center', 'modal-empty-promo-video'] });
    if (isWanted) await this.open();
  }
}

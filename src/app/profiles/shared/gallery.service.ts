import { inject, Service } from '@angular/core';
import type { PhotoEntry } from '@contract/records';
import { Overlays } from '../../core/overlays';

/** Shows photos; every call ends when the gallery is closed. */
@Service()
export class Gallery {
  private readonly overlays = inject(Overlays);

  /** Over the whole screen, beginning with the tapped one. */
  async open(photos: PhotoEntry[], selected: PhotoEntry): Promise<void> {
    await this.overlays.modal(() => import('../gallery-fullscreen/gallery-fullscreen.page').then(m => m.GalleryFullscreenPage), {
      params: { slot: 'nav-params-user-gallery', value: { photos, selected: selected.id } },
      flag: 'modalGallery', closeTopic: 'gallery-modal:close', cssClass: 'modal-page',
    });
  }

  /** The user's current photos under a heading. */
  async openOf(userId: number): Promise<void> {
    await this.overlays.modal(() => import('../modal-user-gallery/modal-user-gallery.page').then(m => m.ModalUserGalleryPage), {
      params: { slot: 'nav-params-user-gallery', value: { userId, photos: [] } },
      flag: 'dropdown', closeTopic: 'popover:close', cssClass: 'modal-page',
    });
  }
}

import { inject, Service } from '@angular/core';
import type { PhotoEntry } from '@contract/records';
import { Overlays } from '../../core/panels/overlays';

/** Shows photos; every call ends when the gallery is closed. */
@Service()
export class Gallery {
  private readonly overlays = inject(Overlays);

  /** Over the whole screen, beginning with the tapped one. */
  open(photos: PhotoEntry[], selected: PhotoEntry): Promise<void> {
    return this.overlays.modal(() => import('../gallery-fullscreen/gallery-fullscreen.page').then(m => m.GalleryFullscreenPage),
      { inputs: { photos, selected: selected.id }, cssClass: 'modal-page' });
  }

  /** The user's current photos under a heading. */
  openOf(userId: number): Promise<void> {
    return this.overlays.modal(() => import('../modal-user-gallery/modal-user-gallery.page').then(m => m.ModalUserGalleryPage),
      { inputs: { userId }, cssClass: 'modal-page' });
  }
}

import { inject, Service } from '@angular/core';
import { Overlays } from '../../core/panels/overlays';
import type { CropFrame } from '../photo-crop/photo-crop.page';
import type { PickedVideo } from './media.service';

/** Shows what somebody has picked before it is used. Answers true only for a clear yes. */
@Service()
export class Previews {
  private readonly overlays = inject(Overlays);

  /** `url` may be a data address, too. */
  async photo(url: string): Promise<boolean> {
    return await this.overlays.modal<boolean>(
      () => import('../modal-photo-preview/modal-photo-preview.page').then(m => m.ModalPhotoPreviewPage),
      { inputs: { url }, isPage: true }) === true;
  }

  /** Lets the person choose what of the picture is used. `another` offers to take another picture in its place. */
  crop(picture: Blob, frame: CropFrame, another?: () => Promise<Blob | null>): Promise<Blob | undefined> {
    return this.overlays.modal<Blob>(() => import('../photo-crop/photo-crop.page').then(m => m.PhotoCropPage),
      { inputs: { picture, frame, another }, cssClass: 'modal-page' });
  }

  async video({ url, width, height }: Pick<PickedVideo, 'url' | 'width' | 'height'>): Promise<boolean> {
    return await this.overlays.modal<boolean>(
      () => import('../video-preview/video-preview.page').then(m => m.VideoPreviewPage),
      { inputs: { url, width, height }, isPage: true }) === true;
  }
}

import { inject, Service } from '@angular/core';
import type { CoverVideoEntry } from '@contract/records';
import { Layers } from '../../core/panels/layers';
import { UserProvider } from '../../core/users/user-provider';
import { Uploads } from '../../media/shared/uploads.service';
import { Toasts } from '../../ui/toasts';
import type { OwnVideo } from './own-video.component';

/** Plays the own promo and cover videos. */
@Service()
export class OwnVideos {
  private readonly layers = inject(Layers);
  private readonly uploads = inject(Uploads);
  private readonly toasts = inject(Toasts);
  private readonly user = inject(UserProvider).currentUser;

  playPromo(): void {
    const { path_promo_video: path = null, path_promo_video_webm: path_webm = null, path_promo: still = null, promo } = this.user();
    this.play({ width: 0, height: 0, ...promo, path, path_webm, still });
  }

  playCover({ video, image }: CoverVideoEntry): void {
    // Another one may take its place any moment.
    if (this.uploads.progress('promo_video')) void this.toasts.show('przetwarzanieFilmu');
    else this.play({ ...video, still: image.path_thumbnail });
  }

  private play(video: OwnVideo): void {
    void this.layers.open('own-video', () => import('./own-video.component').then(m => m.OwnVideoComponent), { inputs: { video }, kind: 'page' });
  }
}

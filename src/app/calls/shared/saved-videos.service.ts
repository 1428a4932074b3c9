import { inject, Service } from '@angular/core';
import { Overlays } from '../../core/panels/overlays';

/** The recordings of one's calls. */
@Service()
export class SavedVideos {
  private readonly overlays = inject(Overlays);

  /** Over when the page is closed. */
  open(): Promise<void> {
    return this.overlays.modal(() => import('../saved-movies/saved-movies.page').then(m => m.SavedMoviesPage), { isPage: true });
  }
}

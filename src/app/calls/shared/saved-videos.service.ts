import { inject, Service } from '@angular/core';
import type { SavedVideo } from '@contract/replies';
import { Overlays } from '../../core/panels/overlays';
import { isUnknown } from '../../core/requests/api.service';
import { UserProvider } from '../../core/users/user-provider';
import { NativeStore } from '../../platform/native-store';
import { ApiTransaction } from '../../wallet/shared/api-transaction';

/** The recordings of one's calls. */
@Service()
export class SavedVideos {
  private readonly overlays = inject(Overlays);
  private readonly transactions = inject(ApiTransaction);
  private readonly native = inject(NativeStore);
  private readonly user = inject(UserProvider);

  /** Over when the page is closed. */
  open(): Promise<void> {
    return this.overlays.modal(() => import('../saved-movies/saved-movies.page').then(m => m.SavedMoviesPage), { isPage: true });
  }

  async all(): Promise<SavedVideo[]> {
    const [{ history }, removed] = await Promise.all([this.transactions.savedMovies(), this.native.get('removed_recordings')]);
    return history.filter(({ video }) => !removed?.includes(this.ownNameOf(video)));
  }

  async remove(video: string): Promise<void> {
    try {
      await this.transactions.deleteSavedMovie(video);
    } catch (error) {
      if (!isUnknown(error)) throw error;
      // Where the server removes none, this device leaves it out.
      await this.native.set('removed_recordings', [...await this.native.get('removed_recordings') ?? [], this.ownNameOf(video)]);
    }
  }

  /** The other one of the call, who may sign in here as well, keeps theirs. */
  private ownNameOf = (video: string): string => `${this.user.currentUser().id}/${video}`;
}

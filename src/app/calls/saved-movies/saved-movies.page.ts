/*
 * Lists the recordings and lets the user play, keep, favour or delete them. The list is fetched at
 * each entering and dropped at leaving, and a null list also tells late work that the page is no
 * longer shown. One recording at most is open at a time: playing holds its name and, once loaded,
 * an object address that stop() must revoke before another takes its place. Favouring, downloading
 * and deleting go through once(), which keeps them from overlapping on the same recording.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { IonContent, IonIcon, IonSkeletonText, IonSpinner, type ViewDidLeave, type ViewWillEnter } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { downloadOutline, heart, heartOutline, play, trashOutline, videocamOutline } from 'ionicons/icons';
import type { SavedVideo } from '@contract/replies';
import { Overlays } from '../../core/panels/overlays';
import { UserProvider } from '../../core/users/user-provider';
import { Following } from '../../feed/shared/following.service';
import { Downloads } from '../../platform/downloads';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { AppHeaderComponent } from '../../shell/shared/app-header/app-header.component';
import { AmountPipe } from '../../ui/amount.pipe';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { EmptyComponent } from '../../ui/empty/empty.component';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { savedIn, Toasts } from '../../ui/toasts';
import { SavedVideos } from '../shared/saved-videos.service';
import { RecordingFiles } from './recording-files.service';

/** The recordings of the user's calls. */
@Component({
  selector: 'page-saved-movies',
  imports: [AmountPipe, AppHeaderComponent, AvatarComponent, EmptyComponent, FailurePanelComponent, IonContent, IonIcon, IonSkeletonText, IonSpinner, TranslatePipe],
  templateUrl: './saved-movies.page.html',
  styleUrl: './saved-movies.page.css',
})
export class SavedMoviesPage implements ViewWillEnter, ViewDidLeave {
  private readonly videos = inject(SavedVideos);
  private readonly files = inject(RecordingFiles);
  private readonly following = inject(Following);
  private readonly card = inject(ProfileCard);
  private readonly user = inject(UserProvider);
  private readonly overlays = inject(Overlays);
  private readonly downloads = inject(Downloads);
  private readonly translate = inject(TranslateService);
  private readonly toasts = inject(Toasts);
  protected readonly icons = { downloadOutline, heart, heartOutline, play, trashOutline, videocamOutline };

  /** Null until they are known. */
  protected readonly movies = signal<readonly SavedVideo[] | null>(null);
  protected readonly hasFailed = signal(false);
  /** Without an address while it is being loaded. */
  protected readonly playing = signal<{ video: string; address?: string } | null>(null);
  /** Recordings that something is being done with: no second tap. */
  private readonly busy = new Set<string>();

  /**
   * The page may be destroyed while a recording is open, and its object address would keep the
   * file in memory.
   */
  constructor() {
    inject(DestroyRef).onDestroy(() => this.stop());
  }

  ionViewWillEnter(): void {
    void this.load();
  }

  /**
   * Clearing playing makes a load still under way in play() revoke its address on arrival;
   * clearing the list keeps a late download from opening a player.
   */
  ionViewDidLeave(): void {
    this.stop();
    this.movies.set(null);
  }

  protected async load(): Promise<void> {
    this.hasFailed.set(false);
    try {
      const movies = await this.videos.all();
      // Cuts an ISO time after its minutes, at 16 characters, and puts a space for the T. The time
      // zone isn't converted.
      this.movies.set(movies.map(movie => ({ ...movie, created_at: movie.created_at.slice(0, 16).replace('T', ' ') })));
    } catch {
      this.hasFailed.set(true);
    }
  }

  protected openProfile({ sender, user }: SavedVideo): void {
    // The user may be on either side of the record, so the one whose id differs is taken. Nothing
    // opens if both are the user.
    const other = [sender, user].find(({ id }) => id !== this.user.currentUser().id);
    if (other) void this.card.open(other.id);
  }

  protected addToFavourites({ user, video }: SavedVideo): Promise<void> {
    return this.once(video, async () => {
      if (!await this.following.follow(user)) return;
      // The same person may be in several recordings, so every row with their id gets the mark. If
      // the list was dropped meanwhile, it stays null.
      this.movies.update(movies => movies?.map(movie =>
        movie.user.id === user.id ? { ...movie, user: { ...movie.user, is_my_favourite: true } } : movie) ?? null);
    });
  }

  protected async play({ video }: SavedVideo): Promise<void> {
    this.stop();
    this.playing.set({ video });
    const address = await this.files.load(video).catch(() => null);
    // While the file was loading, the user may have picked another recording or left. The late
    // address then has no player, so it is revoked at once and the newer choice stays untouched.
    if (this.playing()?.video !== video) {
      if (address) URL.revokeObjectURL(address);
    } else if (address) {
      this.playing.set({ video, address });
    } else {
      this.playing.set(null);
      void this.toasts.show('bladWykonywaniaZapytania');
    }
  }

  protected downloadVideo({ video }: SavedVideo): Promise<void> {
    return this.once(video, async () => {
      // Not awaited, so the download runs while this panel is up.
      void this.overlays.ask(() => import('../modal-movie-download-start/modal-movie-download-start.page').then(m => m.ModalMovieDownloadStartPage));
      try {
        const file = await this.files.download(video);
        const folder = await this.downloads.keep(file);
        if (folder !== null) void this.toasts.show(savedIn(folder, this.translate));
        // The file is already kept by now. With the page left, a new object address would have
        // nobody to revoke it.
        if (!this.movies()) return;
        this.stop();
        // Plays from the file just downloaded, which saves a second request. The stop() before it
        // frees the address of whatever was open.
        this.playing.set({ video, address: URL.createObjectURL(file) });
      } catch {
        await this.toasts.show('bladWykonywaniaZapytania');
      }
    });
  }

  /**
   * The removal is handed to the question panel to run, and the row goes only after the panel
   * answers that it is done. A player showing this recording is closed first.
   */
  protected deleteVideo({ video }: SavedVideo): Promise<void> {
    return this.once(video, async () => {
      const isGone = await this.overlays.ask(
        () => import('../modal-movie-delete-question/modal-movie-delete-question.page').then(m => m.ModalMovieDeleteQuestionPage),
        { run: () => this.videos.remove(video) });
      if (!isGone) return;
      if (this.playing()?.video === video) this.stop();
      this.movies.update(movies => movies?.filter(movie => movie.video !== video) ?? null);
      void this.overlays.ask(() => import('../modal-movie-deleted/modal-movie-deleted.page').then(m => m.ModalMovieDeletedPage));
    });
  }

  /**
   * The address is read before playing is cleared, since afterwards nothing would know what to
   * revoke. Calling it with nothing open does no harm.
   */
  private stop(): void {
    const { address } = this.playing() ?? {};
    if (address) URL.revokeObjectURL(address);
    this.playing.set(null);
  }

  /**
   * A second action on the same recording ends quietly without running, while other recordings
   * stay free. The mark is lifted even when the step fails, and the failure still reaches the
   * caller.
   */
  private async once(video: string, step: () => Promise<void>): Promise<void> {
    if (this.busy.has(video)) return;
    this.busy.add(video);
    await step().finally(() => this.busy.delete(video));
  }
}

/*
 * Keeps the list of the user's own stories in one signal, which is filled from the server,
 * extended by fresh recordings and corrected once the server has taken those over. Bus events
 * drive the changes: a reload replaces the list, a sent event swaps recorded entries for the
 * server's, a deletion empties it. The uploading flag runs beside the list and is raised by the
 * native loader event or by new files. Adding and deleting also write the list's length back to
 * the current user.
 */
import { computed, DestroyRef, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import { type PlayableStory, UserProvider } from '../../core/users/user-provider';
import { Subscriptions } from '../../platform/listeners';
import { localFile } from '../../platform/local-file';
import { NativeBridge } from '../../platform/native-bridge';
import type { RecordedStory } from '../../platform/native-events';

/** The signed-in Drovante's stories: those on the server, and those that are on their way there. */
@Injectable()
export class OwnStories {
  private readonly provider = inject(UserProvider);
  private readonly bus = inject(EventBus);
  private readonly native = inject(NativeBridge);

  /** Oldest first. */
  readonly stories = signal<readonly PlayableStory[]>([]);
  readonly uploading = signal(false);

  constructor() {
    const subscriptions = new Subscriptions();
    inject(DestroyRef).onDestroy(() => subscriptions.end());
    // These subscriptions outlive a single call, so they are gathered and ended with the injector
    // that owns this instance.
    subscriptions.add(
      this.native.on('show_loader_promo_stories', () => this.uploading.set(true)),
      this.bus.subscribe('my-promo-stories:sent', () => void this.takeOver()),
      this.bus.subscribe('my-promo-stories:reload', () => void this.load()),
      this.bus.subscribe('my-promo-stories:deleted', () => {
        this.stories.set([]);
        this.count();
      }),
    );
    // A computed boolean shields the effect: count() puts a new user object in place, but the
    // effect reruns only when this value flips.
    const isDrovante = computed(() => this.provider.currentUser().is_drovante);
    effect(() => {
      // The list is read untracked, so emptying it after a deletion does not set off another load.
      // The load is untracked too, which keeps signals read inside it from becoming dependencies.
      if (isDrovante() && !untracked(this.stories).length) untracked(() => void this.load());
    });
  }

  private async load(): Promise<void> {
    try {
      const { stories } = await this.provider.getMyPromoStories();
      this.stories.set(stories.map(story => ({ ...story, is_processing: false })));
      this.uploading.set(false);
    } catch {
      // The circle shows what it showed; the next upload or start asks again.
    }
  }

  /** Fresh from the recorder. Answers whether they are the only ones. */
  add(files: RecordedStory[]): boolean {
    // Has to be read before the update below, which would make the list non-empty whenever files
    // arrive.
    const isFirst = !this.stories().length;
    this.uploading.set(true);
    this.stories.update(stories => [...stories, ...files.map(recorded)]);
    this.count();
    return isFirst;
  }

  /** The server's records take the places of the recorded ones, as far as it has finished them. */
  private async takeOver(): Promise<void> {
    try {
      await this.provider.getMyAccountAndData();
      const { stories } = await this.provider.getMyPromoStories();
      this.uploading.set(stories.some(story => story.is_processing));
      // Pairs by position, so both lists must run in the same order. With own [A, B], where B is
      // recorded, B is compared with the server's second story; if the server has just one, B
      // stays as it is.
      this.stories.update(own => own.map((story, position) => {
        const sent = stories[position];
        if (!story.createdByNative || !sent) return story;
        const { width, timer, timerWidth } = story;
        // A file name marks a finished story: its record is taken, but the width and timer values
        // of the entry on screen are kept. Without one, just the processing flag is copied.
        return sent.file_name ? { ...sent, width, timer, timerWidth } : { ...story, is_processing: sent.is_processing };
      }));
    } catch {
      this.uploading.set(false);
    }
  }

  private count(): void {
    this.provider.currentUser.set({ ...this.provider.currentUser(), counter_promo_stories: this.stories().length });
  }
}

/** A clip of the recorder as a story, until the server has it. */
function recorded({ url: file, orientation, width, height, flip = '0', video_cover }: RecordedStory): PlayableStory {
  const [url, cover] = [localFile(file), localFile(video_cover)];
  const [w, h, turned] = [Number(width), Number(height), Number(orientation)];
  // The sizes are read together with the rotation: 1080 by 1920 at 0 is vertical, while the same
  // sizes at 90 are horizontal.
  const lies = turned === 0 ? w >= h : turned === 90 ? h > w : turned === 180;
  const isVideo = /\.(mp4|webm)/.test(url);
  return {
    id: 0, content_type: isVideo ? 'video' : 'photo', path: url, path_little: isVideo ? cover : url, path_thumb: url,
    path_original: url, rotate: turned, width: w, height: h, is_processing: true, watched: false, vote_counter: 0, watch_counter: 0,
    voted: false, videoOrientation: lies ? 'video-horizontal' : 'video-vertical', timer: 0, timerWidth: 0, minWidth: 'auto',
    createdByNative: true, flip, ...(isVideo && { video_path: url, video_path_cover: cover, showCoverImage: true }),
  };
}

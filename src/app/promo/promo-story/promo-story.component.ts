import { afterRenderEffect, Component, computed, effect, type ElementRef, input, linkedSignal, output, signal, untracked, viewChild } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { play } from 'ionicons/icons';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { pictureOf, type PlayableStory, videosOf } from '../shared/playable-story';

const PHOTO_MS = 5_000;
const TICK_MS = 100;
/** Whoever touches a story for longer, in ms, holds it and wants no other. */
const TAP_MS = 400;

/**
 * One story and its time, which follows what is shown: a photo has 5 s from the moment it is there, a video its own. A
 * finger holds it; a tap at either side leads to the story before or after it.
 */
@Component({
  selector: 'promo-story',
  imports: [FailurePanelComponent, IonIcon, IonSpinner, TranslatePipe],
  templateUrl: './promo-story.component.html',
  styleUrl: './promo-story.component.css',
  host: { '(document:pointerup)': 'isTouched.set(false)', '(document:pointercancel)': 'isTouched.set(false)', '(contextmenu)': '$event.preventDefault()' },
})
export class PromoStoryComponent {
  readonly story = input.required<PlayableStory>();
  /** Otherwise it only lies beside the one that is watched. */
  readonly isWatched = input.required<boolean>();
  readonly isHeld = input.required<boolean>();
  /** The share of its time that is over. */
  readonly progress = output<number>();
  readonly next = output();
  readonly previous = output();

  private readonly video = viewChild<ElementRef<HTMLVideoElement>>('video');
  /** What has begun goes on when the server's own copy takes the place of a recording. */
  protected readonly media = computed(() => {
    const story = untracked(this.story);
    const { content_type, createdByNative, flip, path_little, rotate, width, height } = story;
    const turn = rotate === 90 && width !== height ? 90 : rotate === 270 && width > height ? -90 : 0;
    return {
      little: path_little,
      picture: pictureOf(story),
      videos: content_type === 'photo' ? null : videosOf(story),
      isMirrored: createdByNative && flip === '1',
      // The server turns what the phone has sent.
      turn: createdByNative ? turn : 0,
    };
  });

  protected readonly hasPicture = signal(false);
  protected readonly isTouched = signal(false);
  /** The photo is there, or the video moves. */
  protected readonly isRunning = signal(false);
  protected readonly hasBegun = signal(false);
  protected readonly failed = signal(false);
  /** The browser plays it only after a tap. */
  protected readonly isRefused = signal(false);
  // Whoever comes back to it sees it from its beginning.
  private readonly isOver = linkedSignal({ source: this.isWatched, computation: () => false });
  private readonly shownMs = linkedSignal({ source: this.isWatched, computation: () => 0 });
  private readonly mayRun = computed(() => this.isWatched() && !this.isHeld() && !this.isTouched() && !this.isOver());
  private touchedAt = 0;
  protected readonly playIcon = play;

  constructor() {
    effect(onCleanup => {
      if (!this.mayRun() || !this.isRunning()) return;
      const timer = setInterval(() => this.tick(), TICK_MS);
      onCleanup(() => clearInterval(timer));
    });
    afterRenderEffect(() => {
      const video = this.video()?.nativeElement;
      if (!video) return;
      if (this.mayRun()) this.play();
      else video.pause();
    });
    afterRenderEffect(onCleanup => {
      const video = this.video()?.nativeElement;
      // Phones have few decoders, and a video that nobody sees keeps its own until it is collected.
      onCleanup(() => {
        video?.replaceChildren();
        video?.load();
      });
    });
  }

  private tick(): void {
    const video = this.video()?.nativeElement;
    if (video) return this.progress.emit(video.currentTime / video.duration || 0);
    this.shownMs.update(ms => ms + TICK_MS);
    if (this.shownMs() > PHOTO_MS) this.finish();
    else this.progress.emit(this.shownMs() / PHOTO_MS);
  }

  protected finish(): void {
    this.isOver.set(true);
    this.next.emit();
  }

  protected play(): void {
    this.isRefused.set(false);
    this.video()!.nativeElement.play().catch(({ name }: DOMException) => this.isRefused.set(name === 'NotAllowedError'));
  }

  protected pictureLoaded(): void {
    this.hasPicture.set(true);
    if (!this.media().videos) this.isRunning.set(true);
  }

  protected touch({ timeStamp }: Event): void {
    this.touchedAt = timeStamp;
    this.isTouched.set(true);
  }

  /** Swiper marks the click at the end of a swipe. The keyboard's has no touch before it. */
  protected isTap({ defaultPrevented, detail, timeStamp }: MouseEvent): boolean {
    return !defaultPrevented && (!detail || timeStamp - this.touchedAt < TAP_MS);
  }
}

import { Component, computed, DestroyRef, inject, input, linkedSignal, output, signal } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { inSight } from '../../core/panels/in-sight';
import { Panel } from '../../core/panels/panel';
import { Contact } from '../../profiles/shared/contact.service';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { PromoStoryComponent } from '../promo-story/promo-story.component';
import { keyOf, pictureOf, type PlayableStory } from '../shared/playable-story';
import { PromoVideoSwiperHorizontalHeaderComponent } from '../shared/promo-video-swiper-horizontal-header/promo-video-swiper-horizontal-header.component';
import { StoryBarsComponent } from '../story-bars/story-bars.component';

/**
 * Somebody's stories, one at a time, with their owner above and what can be done with them as its content. Time stands while
 * a finger, a choice or anything that has opened above holds them, and while the app is in the background.
 */
@Component({
  selector: 'story-deck',
  imports: [PromoStoryComponent, PromoVideoSwiperHorizontalHeaderComponent, StoryBarsComponent],
  template: `
    @for (shown of [story()]; track keyOf(shown)) {
      <promo-story [story]="shown" [isWatched]="isWatched()" [isHeld]="isHeld()" (progress)="progress.set($event)" (next)="next.emit()" (previous)="previous.emit()" />
    }
    <promo-video-swiper-horizontal-header [user]="user()" [myself]="myself()" (openClientProfile)="openClientProfile()" (chat)="openChat()" (closeVideo)="panel.close()" />
    <story-bars [count]="stories().length" [index]="index()" [progress]="progress()" />
    <footer><ng-content /></footer>
    @for (picture of ahead(); track picture) {
      <img hidden [src]="picture" alt="" />
    }
  `,
  styleUrl: './story-deck.component.css',
  host: { '(pointerdown)': 'isCalling.set(false)' },
})
export class StoryDeckComponent {
  readonly user = input.required<Partial<UserRecord>>();
  readonly myself = input(false);
  readonly stories = input.required<readonly PlayableStory[]>();
  readonly index = input.required<number>();
  /** Otherwise it only lies beside the one that is watched. */
  readonly isWatched = input(true);
  readonly next = output();
  readonly previous = output();

  private readonly card = inject(ProfileCard);
  private readonly contact = inject(Contact);
  protected readonly panel = inject(Panel);
  private readonly inSight = inSight();
  private readonly choices = signal(0);
  /** Until one comes back to the story, or touches it where the phone has drawn the call. */
  protected readonly isCalling = linkedSignal({ source: this.inSight, computation: () => false });

  protected readonly keyOf = keyOf;
  protected readonly story = computed(() => this.stories()[this.index()]!);
  protected readonly isHeld = computed(() => this.choices() > 0 || this.isCalling() || !this.inSight());
  protected readonly progress = linkedSignal({ source: () => [this.isWatched(), keyOf(this.story())].join(), computation: () => 0 });
  /** What comes next is there when it is its turn. */
  protected readonly ahead = computed(() => !this.isWatched() ? [] : [...new Set([
    ...this.stories().slice(this.index() + 1, this.index() + 3).map(pictureOf), ...this.stories().map(({ path_little }) => path_little),
  ])]);

  constructor() {
    inject(DestroyRef).onDestroy(inject(EventBus).subscribe('call:begun', () => this.isCalling.set(this.isWatched())));
  }

  /** Holds the story until something is over, also while that is still being loaded. */
  async hold<T>(choice: Promise<T>): Promise<T> {
    this.choices.update(choices => choices + 1);
    try {
      return await choice;
    } finally {
      this.choices.update(choices => choices - 1);
    }
  }

  protected openClientProfile(): void {
    void this.hold(this.card.open(this.user() as UserRecord));
  }

  openChat(): void {
    const user = this.user() as UserRecord;
    this.panel.close();
    void this.contact.write(user);
  }
}

import { Component, computed, effect, inject, input, linkedSignal } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline, ellipsisHorizontal, eyeOutline, handLeft } from 'ionicons/icons';
import { darkenStatusBar } from '../../core/panels/in-sight';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { NativeBridge } from '../../platform/native-bridge';
import { BottomSheet } from '../../shell/shared/bottom-action-container/bottom-sheet.service';
import { OwnStories } from '../shared/own-stories.service';
import { keyOf, type PlayableStory } from '../shared/playable-story';
import { PromoStories } from '../shared/promo-stories.service';
import { StoryDeckComponent } from '../story-deck/story-deck.component';
import { StoryFiles } from './story-files.service';

/** The own stories, with who has watched and liked them, and the way to more. */
@Component({
  selector: 'my-promo-stories-player',
  imports: [IonIcon, IonSpinner, StoryDeckComponent, TranslatePipe],
  templateUrl: './my-promo-stories-player.component.html',
  styleUrl: './my-promo-stories-player.component.css',
  host: { 'class': 'rising', 'role': 'dialog', 'aria-label': 'PromoStory' },
})
export class MyPromoStoriesPlayerComponent {
  /** Key of the story to go to. */
  readonly start = input<number>();

  private readonly own = inject(OwnStories);
  private readonly promoStories = inject(PromoStories);
  private readonly sheet = inject(BottomSheet);
  private readonly native = inject(NativeBridge);
  private readonly files = inject(StoryFiles);
  private readonly panel = inject(Panel);
  protected readonly user = inject(UserProvider).currentUser;
  protected readonly icons = { addOutline, ellipsisHorizontal, eyeOutline, handLeft };

  protected readonly stories = this.own.stories;
  /** Follows its story while others come and go; in place of a deleted one comes the one before. */
  protected readonly selectedIndex = linkedSignal<{ stories: readonly PlayableStory[]; start?: number }, number>({
    source: () => ({ stories: this.stories(), start: this.start() }),
    computation: ({ stories, start }, before) => {
      const story = before && before.source.start === start ? before.source.stories[before.value] : undefined;
      const position = stories.findIndex(other => keyOf(other) === (story ? keyOf(story) : start));
      return position < 0 ? Math.max(0, (before?.value ?? 0) - 1) : position;
    },
  });
  protected readonly story = computed(() => this.stories()[this.selectedIndex()]);
  protected readonly counters = computed(() => [
    { icon: this.icons.handLeft, text: 'Reactions', count: this.story()!.vote_counter },
    { icon: this.icons.eyeOutline, text: 'wyswietlenia', count: this.story()!.watch_counter },
  ]);

  constructor() {
    effect(() => {
      if (!this.stories().length) this.panel.close();
    });
    // The numbers may be older, and so may the list.
    this.refresh();
    darkenStatusBar();
  }

  private refresh(): void {
    this.own.load().catch(() => undefined);
  }

  protected step(by: 1 | -1): void {
    const index = this.selectedIndex() + by;
    if (index === this.stories().length) return this.panel.close();
    this.selectedIndex.set(Math.max(0, index));
    if (this.own.isProcessing()) this.refresh();
  }

  protected async openSettingsOfPromoStory(deck: StoryDeckComponent): Promise<void> {
    const story = this.story()!;
    const action = await deck.hold(this.sheet.choose({ kind: 'my-promo-story' }));
    if (action === 'delete') await this.own.delete(story.id);
    if (action === 'save') await this.files.save(story);
  }

  protected openReactions(): void {
    this.panel.close();
    void this.promoStories.openReactions();
  }

  protected addPromoStory(deck: StoryDeckComponent): void {
    void deck.hold(new Promise<void>(resolve => {
      const end = this.native.on('closed_activity_video_recorder', () => {
        end();
        resolve();
      });
    }));
    this.native.send('open_video_promo_stories_recorder');
  }
}

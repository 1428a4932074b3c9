import {
  afterNextRender, afterRenderEffect, Component, computed, DestroyRef, effect, type ElementRef, inject, input, linkedSignal, model, type OnInit, signal,
  untracked, viewChild, ViewEncapsulation,
} from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ellipsisHorizontal, handLeft, handLeftOutline } from 'ionicons/icons';
import Swiper from 'swiper';
import { EffectCube } from 'swiper/modules';
import type { PromoStory, PromoStoryGroup } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { darkenStatusBar } from '../../core/panels/in-sight';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { onUserChange } from '../../feed/shared/user-changes';
import { Reporting } from '../../help/shared/reporting.service';
import { Contact } from '../../profiles/shared/contact.service';
import { BottomSheet } from '../../shell/shared/bottom-action-container/bottom-sheet.service';
import { Toasts } from '../../ui/toasts';
import { ApiPromoStories } from '../shared/api-promo-stories';
import { StoryDeckComponent } from '../story-deck/story-deck.component';

/** Where somebody's stories begin: at the first that is new. */
const entryOf = ({ watched, stories }: PromoStoryGroup): number => watched ? 0 : Math.max(0, stories.findIndex(story => !story.watched));

/** Others' stories: each user's one after another, and from user to user with a swipe. */
@Component({
  selector: 'promo-stories-player',
  imports: [IonIcon, StoryDeckComponent, TranslatePipe],
  templateUrl: './promo-stories-player.component.html',
  styleUrl: './promo-stories-player.component.css',
  // Swiper adds its own parts and classes.
  encapsulation: ViewEncapsulation.None,
  host: { 'class': 'rising', 'role': 'dialog', 'aria-label': 'PromoStory' },
})
export class PromoStoriesPlayerComponent implements OnInit {
  readonly listing = input.required<readonly PromoStoryGroup[]>();
  readonly selectedIndex = model(0);

  private readonly provider = inject(UserProvider);
  private readonly api = inject(ApiPromoStories);
  private readonly sheet = inject(BottomSheet);
  private readonly reporting = inject(Reporting);
  private readonly toasts = inject(Toasts);
  private readonly bus = inject(EventBus);
  private readonly panel = inject(Panel);
  private readonly slides = viewChild.required<ElementRef<HTMLElement>>('slides');
  private readonly swiper = signal<Swiper | null>(null);
  protected readonly icons = { ellipsisHorizontal, handLeft, handLeftOutline };

  protected readonly groups = linkedSignal(() => this.listing());
  /** Which story each of them shows. */
  protected readonly positions = linkedSignal(() => this.listing().map(entryOf));
  private readonly group = computed(() => this.groups()[this.selectedIndex()]!);
  protected readonly story = computed(() => this.group().stories[this.positions()[this.selectedIndex()]!]!);
  private firstStoriesGroupWasWatched = false;

  constructor() {
    const storyId = computed(() => this.story().id);
    effect(() => {
      const id = storyId();
      untracked(() => this.handlePromoStoriesWatchingState(id));
    });
    const contact = inject(Contact);
    const userId = computed(() => this.group().user.id);
    effect(() => contact.refresh(userId()));
    effect(() => {
      if (this.provider.isBlocked(userId())) this.panel.close();
    });

    afterNextRender(() => this.swiper.set(new Swiper(this.slides().nativeElement, {
      modules: [EffectCube],
      effect: 'cube',
      cubeEffect: { shadow: false, slideShadows: false },
      initialSlide: this.selectedIndex(),
      on: { slideChange: ({ activeIndex }) => this.turnTo(activeIndex) },
    })));
    afterRenderEffect(() => void this.swiper()?.slideTo(this.selectedIndex()));

    darkenStatusBar();
    const endChanges = onUserChange(this.bus, (id, change) =>
      this.groups.update(groups => groups.map(group => group.user.id === id ? { ...group, user: change(group.user) } : group)));
    inject(DestroyRef).onDestroy(() => {
      this.swiper()?.destroy();
      endChanges();
    });
  }

  ngOnInit(): void {
    this.firstStoriesGroupWasWatched = this.group().watched;
  }

  /** Those beside the one that is watched are seen while one turns to them. */
  protected isNear(index: number): boolean {
    return Math.abs(index - this.selectedIndex()) < 2;
  }

  private turnTo(index: number): void {
    if (index === this.selectedIndex()) return;
    this.positions.update(positions => positions.with(index, entryOf(this.groups()[index]!)));
    this.selectedIndex.set(index);
  }

  protected next(): void {
    const index = this.selectedIndex();
    if (this.positions()[index]! + 1 < this.group().stories.length) return this.step(1);
    const following = this.groups()[index + 1];
    // Who began with somebody's new stories sees all that is new, and no more.
    if (following && (this.firstStoriesGroupWasWatched || !following.watched)) this.turnTo(index + 1);
    else this.panel.close();
  }

  protected previous(): void {
    const index = this.selectedIndex();
    if (this.positions()[index]) this.step(-1);
    else if (index) this.turnTo(index - 1);
  }

  private step(by: number): void {
    const index = this.selectedIndex();
    this.positions.update(positions => positions.with(index, positions[index]! + by));
  }

  private handlePromoStoriesWatchingState(id: number): void {
    this.change(id, { watched: true });
    if (this.group().watched) this.bus.publish('user:stories-watched', this.group().user.id);
    this.api.setPromoStoryWatched(id).catch(() => undefined);
  }

  /** Also for those who open it again from the feed. */
  private change(id: number, fields: Partial<PromoStory>): void {
    const changed = (groups: readonly PromoStoryGroup[]) => groups.map(group => {
      if (!group.stories.some(story => story.id === id)) return group;
      const stories = group.stories.map(story => story.id === id ? { ...story, ...fields } : story);
      return { ...group, stories, watched: stories.every(({ watched }) => watched) };
    });
    this.groups.update(changed);
    this.provider.promotionsListing.set(changed(this.provider.promotionsListing()));
  }

  protected async sendHands(): Promise<void> {
    const { id, voted } = this.story();
    if (voted) return;
    this.change(id, { voted: true });
    try {
      await this.api.setPromoStoryVoted(id);
    } catch (error) {
      this.change(id, { voted: false });
      await this.toasts.failure(error);
    }
  }

  protected async openSettingsOfPromoStory(deck: StoryDeckComponent): Promise<void> {
    const [{ user }, { id: promoStoryId }] = [this.group(), this.story()];
    const action = await deck.hold(this.sheet.choose({ kind: 'promo-story', user }));
    if (action === 'chat') deck.openChat();
    if (action === 'report-user') await deck.hold(this.reporting.report({ promoStoryId }));
  }
}

/*
 * Feeds the row of story circles: the user's own stories first, then other people's groups taken
 * from the provider's listing. Computed signals filter the groups and choose the own cover, so the
 * row follows changes of either source. Taps are handed to the story player, and the host hides
 * itself when nothing is loading, no group is left and the user is no Drovante.
 */
import { Component, computed, ElementRef, inject } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline, play } from 'ionicons/icons';
import { FirstLists } from '../../accounts/shared/first-lists.service';
import { UserProvider } from '../../core/users/user-provider';
import { OwnStories } from '../../promo/shared/own-stories.service';
import { pictureOf, type PlayableStory } from '../../promo/shared/playable-story';
import { PromoStories } from '../../promo/shared/promo-stories.service';

/** Who has promo stories, led by the signed-in Drovante's own. */
@Component({
  selector: 'stories-row',
  imports: [IonIcon, IonSpinner, TranslatePipe],
  templateUrl: './stories-row.component.html',
  styleUrl: './stories-row.component.css',
  host: { '[hidden]': '!loading() && !groups().length && !user().is_drovante' },
})
export class StoriesRowComponent {
  private readonly provider = inject(UserProvider);
  private readonly promoStories = inject(PromoStories);
  protected readonly own = inject(OwnStories);
  protected readonly loading = inject(FirstLists).storiesAreComing;

  protected readonly user = this.provider.currentUser;
  /**
   * Drops people without stories, so cover() finds a last one in each group, and people who are
   * blocked.
   */
  protected readonly groups = computed(() => this.provider.promotionsListing()
    .filter(({ stories, user }) => stories.length && !this.provider.isBlocked(user.id)));
  /**
   * Null stands for no stories; cover() must not be called with an empty list.
   */
  protected readonly ownPicture = computed(() => this.own.stories().length ? this.cover(this.own.stories()) : null);
  protected readonly icons = { add: addOutline, play };
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  toBeginning(): void {
    this.element.scrollTo({ left: 0, behavior: 'smooth' });
  }

  /** The latest. */
  protected cover(stories: readonly PlayableStory[]): string {
    // The assertion relies on a non-empty list. Stories run oldest first, so of three the one at
    // index 2 is shown.
    const story = stories.at(-1)!;
    return story.content_type === 'photo' ? story.path_thumb : pictureOf(story);
  }

  protected openPromoEditor(): void {
    void this.promoStories.playOwn();
  }

  /**
   * The index counts within the filtered groups, so the same filtered list has to go along with
   * it; the unfiltered listing could point at somebody else.
   */
  protected openTopVideoPromo(index: number): void {
    void this.promoStories.playUser(this.groups(), index);
  }
}

import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import { ApiUserFind } from '../../../core/requests/api-user-find';
import { isThere } from '../../../core/users/presence';
import { Contact } from '../../../profiles/shared/contact.service';
import { ProfileCard } from '../../../profiles/shared/profile-card.service';
import { type PromoListing, PromoPlayers } from '../../../promo/shared/promo-players.service';
import { PromoStories } from '../../../promo/shared/promo-stories.service';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { PresenceLineComponent } from '../../../ui/presence-line/presence-line.component';
import { Toasts } from '../../../ui/toasts';
import { CARD_ICONS } from '../card-icons';
import { Following } from '../following.service';
import { LazyBackgroundComponent } from '../lazy-background/lazy-background.component';
import { UsersListingService } from '../users-listing.service';

/** The page that shows the card; it decides where taps lead. */
export type CardHost = 'StartPage' | 'ModalSearchResultsPage' | 'ModalMapPage' | 'MapsPage' | (string & {});

/**
 * A user in a list. It shows the record that it is given, which the list that holds it keeps current, see
 * `onUserChange`.
 */
@Component({
  selector: 'user-card',
  imports: [AvatarComponent, LazyBackgroundComponent, PresenceLineComponent, TranslatePipe],
  templateUrl: './user-card.component.html',
  styleUrl: './user-card.component.css',
})
export class UserCardComponent {
  readonly u = input.required<UserRecord>();
  readonly pageName = input.required<CardHost>();
  /** Among whom its promo video plays. */
  readonly listing = input.required<PromoListing>();
  readonly isPromotionalBox = input(false);

  private readonly cards = inject(UsersListingService);
  private readonly find = inject(ApiUserFind);
  private readonly card = inject(ProfileCard);
  protected readonly favourites = inject(Following);
  protected readonly contact = inject(Contact);
  private readonly promos = inject(PromoPlayers);
  private readonly promoStories = inject(PromoStories);
  private readonly toasts = inject(Toasts);

  protected readonly icons = CARD_ICONS;
  /** Who has no promo video is shown by their portrait. The thumbnail is too small for this place. */
  protected readonly cover = computed(() => (this.u().path_promo_video && this.u().path_promo_small) || this.u().path || 'assets/imgs/cover.svg');
  protected readonly languages = computed(() => this.u().languages.map(({ title }) => title).join(' | ') || ' - ');

  protected readonly isActive = computed(() => this.u().active_now && isThere(this.u().status_title));
  /** None for who has given up being a Drovante. */
  protected readonly videoButton = computed(() => this.u().is_drovante === false ? null : this.contact.callButton(this.u()));

  protected async clientViewOrPromoStories(): Promise<void> {
    if (!(this.u().is_unwatched_promo_story > 0)) return this.clientView();
    try {
      const groups = await this.find.findPromotionsListingOfUser(this.u().id);
      // They may be gone by now.
      await (groups.length ? this.promoStories.playUser(groups) : this.clientView());
    } catch (error) {
      await this.toasts.failure(error);
    }
  }

  protected clientView(): void {
    void this.card.open(this.cards.findUserInListing(this.u().id) ?? this.u());
  }

  protected playVideo(): void {
    void this.promos.play(this.u(), this.listing(), this.pageName());
  }
}

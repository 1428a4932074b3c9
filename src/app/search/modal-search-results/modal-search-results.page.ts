/*
 * Shows what a search has found and searches again as its chips are taken away. A change goes into
 * searchAdvancedValue, which sets off the changed resource, and its answer becomes shown, from
 * which the text and the map are taken. The chips therefore follow a change at once, the results
 * only with the answer. Blocks and users who are gone are taken out of the results in place, and
 * closing answers with the filter as last changed.
 */
import { Component, computed, DestroyRef, effect, inject, input, linkedSignal, resource, untracked, viewChild } from '@angular/core';
import { IonButton, IonIcon, IonProgressBar } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack, closeOutline, mapOutline, searchOutline } from 'ionicons/icons';
import type { SearchParams } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import { isOn } from '../../core/helpers/search-summary';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { CardListComponent } from '../../feed/shared/card-list/card-list.component';
import { SearchMap } from '../../map/shared/search-map.service';
import { Subscriptions } from '../../platform/listeners';
import { Contact } from '../../profiles/shared/contact.service';
import { PromoPlayers } from '../../promo/shared/promo-players.service';
import { EmptyComponent } from '../../ui/empty/empty.component';
import { chipsOf, type FilterChip } from '../filter';
import { type Found, UserSearch } from '../user-search.service';

/** Whom a search has found. Answers the filter when somebody wants to change it. */
@Component({
  selector: 'page-modal-search-results',
  imports: [CardListComponent, EmptyComponent, IonButton, IonIcon, IonProgressBar, TranslatePipe],
  templateUrl: './modal-search-results.page.html',
  styleUrls: ['./modal-search-results.page.css', '../chips.css'],
  host: { class: 'rising' },
})
export class ModalSearchResultsPage {
  readonly found = input.required<Found>();
  private readonly searches = inject(UserSearch);
  private readonly map = inject(SearchMap);
  private readonly contact = inject(Contact);
  private readonly panel = inject(Panel<SearchParams>);
  private readonly cards = viewChild.required(CardListComponent);

  protected readonly searchAdvancedValue = linkedSignal(() => this.found().filter);
  /** Of several changes the last counts. */
  protected readonly changed = resource({
    // Compared by identity, so an equal copy searches too, which searchAgain relies on. With
    // undefined the resource stays idle, and the result that was handed in isn't searched for a
    // second time.
    params: () => this.searchAdvancedValue() === this.found().filter ? undefined : this.searchAdvancedValue(),
    loader: ({ params }) => this.searches.search(params, this.found().title),
  });
  /** Stays until the next answer is there, and when it doesn't come. */
  protected readonly shown = linkedSignal<Found | undefined, Found>({
    // Also undefined while a changed filter is loading and after a failure; the computation then
    // keeps what it had.
    source: () => this.changed.hasValue() ? this.changed.value() : undefined,
    computation: (found, before) => found ?? before?.value ?? this.found(),
  });
  protected readonly searchText = computed(() => {
    const { title, filter: { who, content, city } } = this.shown();
    return title ?? [who, content, city].filter(Boolean).join(', ');
  });
  /**
   * A search with a title goes by that title and has no chips to take away.
   */
  protected readonly chips = computed(() => this.found().title ? [] : chipsOf(this.searchAdvancedValue()));
  protected readonly isActiveSearch = computed(() => isOn(this.shown().filter.active));
  protected readonly icons = { chevronBack, closeOutline, mapOutline, searchOutline };

  constructor() {
    // Closing is turned down and done by closeModal instead, so that the filter goes along as the
    // answer.
    this.panel.mayClose = () => {
      this.closeModal();
      return false;
    };
    effect(() => {
      this.shown();
      // Untracked, so that only another result scrolls up, not something scrollToTop reads.
      untracked(() => this.cards().scrollToTop());
    });
    const user = inject(UserProvider);
    effect(() => {
      // Both ids of a block are taken, so it doesn't matter who blocked whom.
      const blocked = user.blocked().flatMap(({ user_id, blocked_id }) => [user_id, blocked_id]);
      untracked(() => blocked.forEach(id => this.shown().remove(id)));
    });

    const subscriptions = new Subscriptions();
    inject(DestroyRef).onDestroy(() => subscriptions.end());
    const promos = inject(PromoPlayers);
    // The list is renewed only when again is true, and a renewal that fails is passed over. The
    // last entry subscribes to nothing: it closes the promo players along with the rest.
    subscriptions.add(
      inject(SocketChannel).onConnected(again => again && this.renew().catch(() => undefined)),
      inject(EventBus).subscribe('user:gone', id => this.shown().remove(id)),
      () => promos.close(),
    );
  }

  /** Who came and went while nothing could be heard. */
  private async renew(): Promise<void> {
    for (const id of await this.shown().list.renew()) this.contact.refresh(id);
  }

  protected removeFilter({ without }: FilterChip): void {
    // The chip's fields go over a copy, and the id is set to null, so the changed filter no longer
    // carries the one it came with.
    this.searchAdvancedValue.update(filter => ({ ...filter, ...without, id: null }));
  }

  protected searchAgain(): void {
    // A copy with the same content is enough to set off the search.
    this.searchAdvancedValue.update(filter => ({ ...filter }));
  }

  protected showOnMap(): void {
    // Takes the filter of the result on show, not one still being searched for, so that the map
    // gets users and filter that belong together.
    const { filter, list, active } = this.shown();
    void this.map.open({ params: filter, text: this.searchText(), users: list.users(), counter: list.counter(), counterActive: active() });
  }

  protected closeModal(): void {
    // A search with a title answers nothing; otherwise the filter goes back even if its search
    // hasn't been answered yet.
    void this.panel.close(this.found().title ? undefined : this.searchAdvancedValue());
  }
}

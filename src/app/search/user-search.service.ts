import { inject, Service, type Signal, signal } from '@angular/core';
import type { SearchParams } from '@contract/records';
import type { UsersReply } from '@contract/replies';
import { Layers } from '../core/panels/layers';
import { ApiUserFind } from '../core/requests/api-user-find';
import { accepted } from '../core/requests/api.service';
import { isThere } from '../core/users/presence';
import { LONGEST_LIST, UserList } from '../feed/shared/user-list';
import { UsersListingService } from '../feed/shared/users-listing.service';
import { ANYBODY } from './filter';
import { PastSearches } from './past-searches.service';

/** A search and whom it has found so far. */
export interface Found {
  readonly filter: SearchParams;
  readonly list: UserList;
  /** So many of all whom it finds are active. */
  readonly active: Signal<number>;
  /** Somebody can't be found any more. */
  remove(id: number): void;
  /** Of a search that Drovo suggests. */
  readonly title?: string;
}

/** Searches for people, and leads from the form to the results and back. */
@Service()
export class UserSearch {
  private readonly find = inject(ApiUserFind);
  private readonly cards = inject(UsersListingService);
  private readonly past = inject(PastSearches);
  private readonly layers = inject(Layers);
  /** The backend pages through one search of a device, the last that reached it. While one is on its way, nobody knows which. */
  private running?: SearchParams;

  /** Over once the first of them are there. Fails with the reply when the backend refuses the filter. */
  async search(filter: SearchParams, title?: string): Promise<Found> {
    const active = signal(0);
    /** Who has been counted among them. */
    const counted = new Set<number>();
    const request = async (restart: boolean): Promise<UsersReply> => {
      if (!restart && this.running === filter) return { users: await this.find.searchListingPaginate() ?? [], counter: list.counter() };
      this.running = undefined;
      const reply = accepted(await this.find.searchListing({ ...filter, page: 1, source: 'search' }));
      this.running = filter;
      active.set(reply.counter_active);
      counted.clear();
      return reply;
    };
    const list = new UserList(this.cards, async restart => {
      const reply = await request(restart);
      for (const { id, status_title, active_now } of reply.users) if (isThere(status_title) && active_now) counted.add(id);
      return reply;
    }, LONGEST_LIST);
    const remove = (id: number): void => {
      if (counted.delete(id)) active.update(count => count - 1);
      list.remove(id);
    };
    await list.restart();
    if (!title) this.past.remember(filter).catch(() => undefined);
    return { filter, list, active, remove, title };
  }

  /** Whoever leaves the results gets their filter in the form, to change it. */
  async showResults(found: Found): Promise<void> {
    const filter = await this.layers.open<SearchParams>('modal-search-results',
      () => import('./modal-search-results/modal-search-results.page').then(m => m.ModalSearchResultsPage),
      { host: 'tabs', kind: 'page', inputs: { found } });
    if (filter) this.openForm(filter);
  }

  openForm(filter = ANYBODY): void {
    void this.layers.open('search-advanced', () => import('./search-advanced/search-advanced.component').then(m => m.SearchAdvancedComponent),
      { host: 'tabs', kind: 'page', inputs: { filter } });
  }
}

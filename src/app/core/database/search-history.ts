import { inject, Service } from '@angular/core';
import type { SearchParams } from '@contract/records';
import { searchSummary, TOP_PRICE } from '../helpers/search-summary';
import { ApiService } from '../requests/api.service';
import type { CachedSearch } from './cached-records';
import { stored } from './collection';
import { DocumentStore } from './document-store';

/** Two searches with the same values here are the same search. */
const FILTERS = [
  'time_token', 'gender', 'city', 'price_from', 'price_to', 'distance', 'content', 'age_from', 'age_to', 'active',
  'active_language', 'who', 'by_avatar', 'by_verified', 'by_promo_story', 'by_active', 'by_active_now', 'by_languages',
  'by_new_drovo', 'by_active_in_24',
] as const satisfies (keyof SearchParams)[];

/** The user's past searches. */
@Service()
export class SearchHistory {
  private readonly searches = inject(DocumentStore).collection('user_finder');
  private readonly api = inject(ApiService);

  /** Remembers a search that isn't known yet. */
  saveUserFinder = (params: SearchParams): Promise<void> => {
    const now = Date.now();
    const search = { content: { ...params, id: now }, created_time: now };
    return this.searches.put(({ content }) => isSame(content, params), search, known => known);
  };

  /** Makes a search that is used again the newest. */
  updateDateOfCurrentUserFinder = ({ id }: SearchParams): Promise<void> =>
    this.searches.update(({ content }) => content.id === id, { created_time: Date.now() });

  /** The 100 newest. */
  loadUserFinder = async (): Promise<SearchParams[]> =>
    (await this.searches.find(undefined, { orderBy: search => search.created_time, limit: 100 })).map(({ content }) => content);

  /** Drops what was deleted on another device, and brings the history that the server kept to a device that has none. */
  syncSearchHistory = async (): Promise<void> => {
    const created_time = Date.now();
    const fetch = () => this.api.getAuthenticated<{ finders?: SearchParams[] | null }>('/user/finder/');
    await this.searches.fill(fetch, ({ finders }) => {
      if (!finders) return all => all;
      const searches = finders.map(finder => {
        // There "or more" is another number.
        const content = { ...finder, price_to: Math.min(TOP_PRICE, Number(finder.price_to) || TOP_PRICE) };
        return stored<CachedSearch>({ content, created_time });
      });
      const kept = new Set(searches.map(summary));
      return (all) => {
        // The answer may be older than a search that was made meanwhile.
        const left = all.filter(search => search.created_time >= created_time || kept.has(summary(search)));
        return left.length ? left : searches;
      };
    });
  };

  clearSearchHistory = (): Promise<void> => this.searches.replace();
}

/** The server writes some values in another way. */
const summary = ({ content }: CachedSearch) => searchSummary(content, key => key).toLowerCase();
const isSame = (one: SearchParams, other: SearchParams) => FILTERS.every(name => (one[name] ?? null) === (other[name] ?? null));

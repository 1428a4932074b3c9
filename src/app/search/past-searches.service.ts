import { inject, Service } from '@angular/core';
import type { SearchParams } from '@contract/records';
import { SearchHistory } from '../core/database/search-history';
import { EventBus } from '../core/events/event-bus';
import { AppHelper } from '../core/helpers/app-helper';
import { FLAGS, isOn } from '../core/helpers/search-summary';

export interface PastSearch {
  filter: SearchParams;
  /** In one line, in the language of the app. */
  text: string;
}

/** What somebody has searched for. Searches that read the same are one. */
@Service()
export class PastSearches {
  private readonly history = inject(SearchHistory);
  private readonly helper = inject(AppHelper);
  private readonly bus = inject(EventBus);

  /** The newest first. */
  async load(): Promise<PastSearch[]> {
    const texts = new Set<string>();
    const searches = (await this.history.loadUserFinder()).map(async known => {
      const filter = { ...known, ...flagsOf(known) };
      return { filter, text: await this.helper.createSearchTextFromParameters(filter) };
    });
    return (await Promise.all(searches)).filter(({ text }) => !texts.has(text.toLowerCase()) && texts.add(text.toLowerCase()));
  }

  /** Takes over what other devices have deleted, and what a new one doesn't have yet. */
  sync = (): Promise<void> => this.history.syncSearchHistory();

  /** On top, whether it is new or not. */
  async remember(filter: SearchParams): Promise<void> {
    const wanted = (await this.helper.createSearchTextFromParameters(filter)).toLowerCase();
    const known = (await this.load()).find(({ text }) => text.toLowerCase() === wanted);
    await (known ? this.history.updateDateOfCurrentUserFinder(known.filter) : this.history.saveUserFinder(filter));
    this.bus.publish('search:history-changed');
  }
}

/** The server, whose history may be among them, is asked with true and false. */
const flagsOf = (filter: SearchParams): SearchParams =>
  Object.fromEntries(Object.keys(FLAGS).map(name => [name, isOn(filter[name as keyof typeof FLAGS])]));

import { inject, Service } from '@angular/core';
import { KeyValueStore } from '../storage/key-value-store';

export interface HistoryEntry {
  /** A route path. */
  pageName: string;
  options: object;
}

/** The page history of this tab, newest first. It records; `Pages` navigates. All tabs write theirs to the one store, where nobody reads it. */
@Service()
export class AppStack {
  private readonly storage = inject(KeyValueStore);
  private stack: HistoryEntry[] = [];

  /** Over once it is stored: a sign-in needs that moment before its page changes. */
  async navPush(pageName: string, options: object = {}): Promise<void> {
    await this.keep([{ pageName, options }, ...this.stack]);
  }

  /** Drops the current page and answers the one before it: null when none is left, false when there was none. */
  async navPrev(): Promise<HistoryEntry | null | false> {
    if (!this.stack.length) return false;
    const rest = this.stack.slice(1);
    await this.keep(rest);
    return rest[0] ?? null;
  }

  async removeLastPage(): Promise<void> {
    await this.keep(this.stack.slice(1));
  }

  /** Somebody is on this page. If they were there before, what was opened after it is gone. */
  async arrive(pageName: string): Promise<void> {
    const place = this.stack.findIndex(entry => entry.pageName === pageName);
    // Mostly there is nothing to write.
    if (place) await this.keep(place < 0 ? [{ pageName, options: {} }, ...this.stack] : this.stack.slice(place));
  }

  async clearStack(): Promise<void> {
    await this.keep([]);
  }

  async canGoBack(): Promise<boolean> {
    return !!this.stack.length;
  }

  private keep(stack: HistoryEntry[]): Promise<void> {
    this.stack = stack;
    return this.storage.set('app_stack', stack);
  }
}

import { inject, Service } from '@angular/core';
import { KeyValueStore } from '../storage/key-value-store';

export interface HistoryEntry {
  /** A route path, or a page name such as "StartTabsPage". */
  pageName: string;
  options: object;
}

/** The page history, newest first. It records; whoever opens a page navigates. */
@Service()
export class AppStack {
  private readonly storage = inject(KeyValueStore);

  async navPush(pageName: string, options: object = {}): Promise<void> {
    await this.storage.update('app_stack', stack => [{ pageName, options }, ...(stack ?? [])]);
  }

  /** Drops the current page and answers the one before it: null when none is left, false when there was none. */
  async navPrev(): Promise<HistoryEntry | null | false> {
    let wasEmpty = false;
    const rest = await this.storage.update('app_stack', stack => {
      wasEmpty = !stack?.length;
      return (stack ?? []).slice(1);
    });
    return wasEmpty ? false : rest[0] ?? null;
  }

  async removeLastPage(): Promise<void> {
    await this.storage.update('app_stack', stack => (stack ?? []).slice(1));
  }

  /** Somebody is on this page again without a word to the history: what was opened after it is gone. */
  async returnTo(isPage: (pageName: string) => boolean): Promise<void> {
    const since = (stack: HistoryEntry[] | null) => Math.max(0, (stack ?? []).findIndex(({ pageName }) => isPage(pageName)));
    // Mostly there is nothing to write.
    if (since(await this.storage.get('app_stack'))) {
      await this.storage.update('app_stack', stack => (stack ?? []).slice(since(stack)));
    }
  }

  async clearStack(): Promise<void> {
    await this.storage.update('app_stack', () => []);
  }

  async canGoBack(): Promise<boolean> {
    return !!(await this.storage.get('app_stack'))?.length;
  }
}

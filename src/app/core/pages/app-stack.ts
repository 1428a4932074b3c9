import { inject, Service } from '@angular/core';
import { KeyValueStore } from '../storage/key-value-store';

export interface HistoryEntry {
  /** A route path. */
  pageName: string;
  options: object;
}

/** The page history, newest first. It records; `Pages` navigates. */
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

  /** Somebody is on this page. If they were there before, what was opened after it is gone. */
  async arrive(pageName: string): Promise<void> {
    const place = (stack: HistoryEntry[] | null) => (stack ?? []).findIndex(entry => entry.pageName === pageName);
    // Mostly there is nothing to write.
    if (!place(await this.storage.get('app_stack'))) return;
    await this.storage.update('app_stack', stack =>
      place(stack) < 0 ? [{ pageName, options: {} }, ...(stack ?? [])] : (stack ?? []).slice(place(stack)));
  }

  async clearStack(): Promise<void> {
    await this.storage.update('app_stack', () => []);
  }

  async canGoBack(): Promise<boolean> {
    return !!(await this.storage.get('app_stack'))?.length;
  }
}

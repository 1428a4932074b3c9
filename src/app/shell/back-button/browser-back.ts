import { PathLocationStrategy } from '@angular/common';
import { Injectable } from '@angular/core';

const MARK = 'inDrovo';

/**
 * A browser's Back button closes what is open and changes tabs, as the phone's does. So the app is one entry of the
 * browser's history whatever page it shows, with one before it at which Back arrives.
 */
@Injectable({ providedIn: 'root' })
export class BrowserBack extends PathLocationStrategy {
  private address = location.href;

  /** The router hears nothing of the button: it would change the page by itself. */
  override onPopState(): void {
    // See `listen`.
  }

  override pushState(state: unknown, title: string, url: string, query: string): void {
    this.replaceState(state, title, url, query);
  }

  override replaceState(state: unknown, title: string, url: string, query: string): void {
    super.replaceState({ ...(state as object), [MARK]: true }, title, url, query);
    this.address = location.href;
  }

  listen(pressed: () => void): void {
    // A reloaded page stands on its entry already.
    if (!history.state?.[MARK]) history.pushState({ [MARK]: true }, '');
    addEventListener('popstate', ({ state }) => {
      if (state?.[MARK]) return;
      history.pushState({ [MARK]: true }, '', this.address);
      pressed();
    });
  }
}

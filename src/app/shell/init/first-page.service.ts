import { inject, Service, signal } from '@angular/core';
import { isConnectionPage } from '../../calls/shared/connection-pages';
import { AppStack } from '../../core/pages/app-stack';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { AppWindow } from '../../platform/app-window';
import { loadTabs, PAGES } from '../pages';
import { StartUp } from '../start-up.service';
import { AccountStart } from './account-start.service';

/** Addresses that lead to the start tab, which holds the start page. A call or job ends with the page that held it. */
const GONE = ['auth', 'start'];

/** Decides where a start of the app leads, before any page is drawn. */
@Service()
export class FirstPage {
  private readonly storage = inject(KeyValueStore);
  private readonly window = inject(AppWindow);
  private readonly history = inject(AppStack);
  private readonly startUp = inject(StartUp);
  private readonly account = inject(AccountStart);

  /** Until then every page leads to the init page. */
  decided = false;
  /** Why the app can't open. */
  readonly obstacle = signal<'update' | 'offline' | null>(null);

  /** Answers the address to open, or null when the init page stays. `asked` is the one that the browser was given. */
  async choose(asked: string | null): Promise<string | null> {
    this.obstacle.set(null);
    const [restarts, token] = await Promise.all([this.storage.get('window_reload'), this.storage.get('token')]);
    if (restarts) {
      await this.storage.set('window_reload', false);
      this.window.restart();
      return null;
    }
    const account = token ? this.account.run() : 'auth';
    // The pages load beside what is found out about the account.
    if (token) void Promise.all([loadTabs(), PAGES.start()]).catch(() => undefined);
    // After the reading: a write takes long, and what comes behind it waits.
    this.startUp.forgetLastRun();
    const [destination] = await Promise.all([account, this.startUp.languageReady]);
    switch (destination) {
      case 'elsewhere':
        // What has the screen may open a page, as a refused sign-in does.
        this.decided = true;
        return null;
      case 'update':
      case 'offline':
        this.obstacle.set(destination);
        return null;
    }
    this.decided = true;
    // A job that waits ends on the start tab.
    void this.history.navPush(destination === 'location-drovante' ? 'start-tabs' : destination);
    const page = asked?.split(/[/?#]/)[1];
    if (destination !== 'start-tabs' || !page || GONE.includes(page) || isConnectionPage(asked!)) return destination;
    // Back leads to the start tab.
    if (page !== destination) void this.history.navPush(page);
    return asked;
  }
}

import { inject, Service } from '@angular/core';
import { NavigationEnd, NavigationError, Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import { EventBus } from '../core/events/event-bus';
import { AppStack } from '../core/pages/app-stack';
import { NavParamsService } from '../core/pages/nav-params.service';
import { KeyValueStore } from '../core/storage/key-value-store';
import { Toasts } from '../ui/toasts';
import { isPagePath, pathOfPage } from './pages';

/** Opens pages by path or by name, in place of the one shown; the tabs stay alive under it and keep their lists. */
@Service()
export class PageOpener {
  private readonly router = inject(Router);
  private readonly navigation = inject(NavController);
  private readonly history = inject(AppStack);
  private readonly params = inject(NavParamsService);
  private readonly storage = inject(KeyValueStore);
  private readonly bus = inject(EventBus);
  private readonly toasts = inject(Toasts);
  /** Where somebody was among the tabs. */
  private tab = 'start-tabs';

  constructor() {
    // In a browser, pages come over the network when they are first opened.
    this.router.events.subscribe(event => {
      if (event instanceof NavigationError) void this.toasts.failure(event.error);
      // On iPhones a swipe leads back, too.
      if (event instanceof NavigationEnd) {
        const path = event.urlAfterRedirects.split(/[/?#]/)[1];
        if (path === 'start-tabs') this.tab = event.urlAfterRedirects;
        void this.history.returnTo(name => pathOfPage(name) === path);
      }
    });
    this.bus.subscribe('app:panel-missing', () => void this.toasts.failure(null));
    this.bus.subscribe('app:open-page', page => void this.openPage(page));
  }

  /** The last part of the address: "maps" on the map tab. */
  get currentPage(): string {
    return this.router.url.split(/[?#]/)[0]!.split('/').at(-1)!;
  }

  /** A page that is recorded in the history. */
  async open(path: string, options: object = {}): Promise<void> {
    await this.history.navPush(path, options);
    await this.show(path).catch(() => this.history.removeLastPage());
  }

  async openPage(name: string): Promise<void> {
    if (name === 'AllNotificationsPage') await this.storage.remove('notification_active_page');
    const path = pathOfPage(name);
    if (!isPagePath(path)) return;
    // The start page lives in its tab.
    if (path === 'start' || path === 'start-tabs') {
      if (this.currentPage === 'start') this.bus.publish('start-page:logo-click');
      else await this.open('start-tabs');
    } else if (path !== this.currentPage) {
      await this.open(path);
    }
  }

  async openStartTab(): Promise<void> {
    if (this.router.url.startsWith('/start-tabs')) this.bus.publish('app:open-page-tabs', 'StartTabsPage');
    // A tab's page that was opened by an address of its own.
    else await this.open('start-tabs');
  }

  /** Leaves the current page for the one before it in the history; answers false when there is none. */
  async openPrevious(): Promise<boolean> {
    const previous = await this.history.navPrev();
    if (!previous) return false;
    await this.params.write('nav-params', previous.options as Record<string, unknown>);
    await this.show(pathOfPage(previous.pageName), 'back');
    return true;
  }

  /** Back to where one came from, or home. */
  async leave(): Promise<void> {
    if (!await this.openPrevious()) await this.open('start-tabs');
  }

  private async show(path: string, animationDirection?: 'back'): Promise<void> {
    if (path === 'start-tabs') await this.navigation.navigateRoot(animationDirection ? this.tab : path, { animationDirection });
    // With `replaceUrl` Ionic drops the page that was shown.
    else await this.navigation.navigateForward(path, { animationDirection, replaceUrl: !this.router.url.startsWith('/start-tabs') });
  }
}

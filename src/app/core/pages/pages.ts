import { inject, Service } from '@angular/core';
import { NavigationEnd, NavigationError, Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import { EventBus } from '../events/event-bus';
import { Layers } from '../panels/layers';
import { Overlays } from '../panels/overlays';
import { AppStack } from './app-stack';
import { NavParamsService } from './nav-params.service';

/** Every page by its path. The table of pages adds them. */
export interface PagePaths {
  /** The tab where somebody was. */
  'start-tabs': unknown;
}
export type PagePath = keyof PagePaths;

/** What a page finds when it opens, by its path. Rooms name here what theirs take. */
export interface PageParameters {
  'messenger': { receiver: number };
}
export type ParametersOf<P extends PagePath> = P extends keyof PageParameters ? [parameters: PageParameters[P]] : [];

export type TabPath = 'start' | 'search' | 'all-notifications' | 'maps' | 'my-account' | 'my-account-drovante' | 'my-profile';

/** Of calls and jobs. */
export const CONNECTION_PAGES: readonly string[] = ['video-chat-module', 'video-receiver-module', 'location-client', 'location-drovante'];
/** With these the tabs end, too. */
export const ALONE = ['init', 'auth', ...CONNECTION_PAGES];

/** Opens pages by their path. The tabs stay alive under a page and keep their lists. */
@Service()
export class Pages {
  private readonly router = inject(Router);
  private readonly navigation = inject(NavController);
  private readonly history = inject(AppStack);
  private readonly params = inject(NavParamsService);
  private readonly layers = inject(Layers);
  private readonly overlays = inject(Overlays);
  private readonly bus = inject(EventBus);
  /** Where somebody was among the tabs. */
  private tab = 'start-tabs';

  constructor() {
    this.router.events.subscribe(event => {
      // In a browser, pages come over the network when they are first opened.
      if (event instanceof NavigationError) this.bus.publish('app:panel-missing');
      if (event instanceof NavigationEnd) {
        const path = event.urlAfterRedirects.split(/[/?#]/)[1]!;
        if (path === 'start-tabs') this.tab = event.urlAfterRedirects;
        if (path !== 'init') void this.history.arrive(path);
      }
    });
  }

  /** The last part of the address: "maps" on the map tab. */
  get current(): string {
    return this.router.url.split(/[?#]/)[0]!.split('/').at(-1)!;
  }

  get areTabsShown(): boolean {
    return this.router.url.startsWith('/start-tabs');
  }

  /** With nothing over it. */
  async open<P extends PagePath>(path: P, ...parameters: ParametersOf<P>): Promise<void> {
    await this.uncover();
    if (path !== this.current) await this.show(path, ...parameters);
  }

  /** With nothing over it but the small window of a promo video. */
  async openTab(tab: TabPath = 'start'): Promise<void> {
    await this.uncover(true);
    await this.changeTab(tab);
  }

  /** Under what is open. */
  async show<P extends PagePath>(path: P, ...parameters: ParametersOf<P>): Promise<void> {
    if (parameters.length) await this.params.write('nav-params', parameters[0]);
    await this.lead(path);
  }

  /** Under what is open. */
  async changeTab(tab: TabPath, animationDirection?: 'forward'): Promise<void> {
    await this.navigation.navigateRoot(`start-tabs/tabs/${tab}`, { animationDirection });
  }

  /** To the page before this one; answers false when there is none. */
  async back(): Promise<boolean> {
    const previous = await this.history.navPrev();
    if (!previous) return false;
    await this.params.write('nav-params', previous.options as Record<string, unknown>);
    await this.lead(previous.pageName, 'back');
    return true;
  }

  private async uncover(keepsWindow = false): Promise<void> {
    this.layers.closePages({ keepsWindow });
    await this.overlays.closeAll();
  }

  private async lead(path: string, animationDirection?: 'back'): Promise<void> {
    if (path === 'start-tabs') await this.navigation.navigateRoot(this.tab, { animationDirection });
    else if (ALONE.includes(path)) {
      // A tap in the same moment may have led elsewhere, and the other one of a call or a job would wait for nobody.
      for (let tries = CONNECTION_PAGES.includes(path) ? 3 : 1; tries && !await this.navigation.navigateRoot(path);) tries--;
    }
    // With `replaceUrl` Ionic drops the page that was shown.
    else await this.navigation.navigateForward(path, { animationDirection, replaceUrl: !this.areTabsShown });
  }
}

import { inject, Service, type Signal } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { LatestTap } from '../../core/events/latest-tap';
import { afterStart } from '../../core/panels/after-start';
import { Layers } from '../../core/panels/layers';
import { type Activity, UserProvider } from '../../core/users/user-provider';
import type { CardHost } from '../../feed/shared/user-card/user-card.component';
import { injectLater } from '../../platform/inject-later';

/** The people among whom a player goes on, as the host lists them. Who has no promo video is passed over. */
export interface PromoListing {
  readonly users: Signal<readonly UserRecord[]>;
  /** Asks for the next page, if there is one. */
  more?(): void;
  /** Brings somebody's card into sight: the player was closed at them. */
  show?(id: number): void;
}

/** What the full screen and the window are given. */
export interface PromoPlayer {
  user: UserRecord;
  listing: PromoListing;
  host: CardHost;
}

const PLAYER = 'promo-player';
/** Over their lists the player can become a window; elsewhere it always fills the screen. `note` counts by them, too. */
const HOSTS_WITH_WINDOW: CardHost[] = ['StartPage', 'ModalSearchResultsPage'];

/** Plays promo videos, one player at a time: over the whole screen or in a small window, as the user had it last. */
@Service()
export class PromoPlayers {
  private readonly layers = inject(Layers);
  private readonly own = inject(UserProvider);
  private readonly taps = inject(LatestTap);
  private readonly settings = injectLater(() => import('./promo-player-settings.service').then(m => m.PromoPlayerSettings), { prefetch: afterStart });

  async play(user: UserRecord, listing: PromoListing, host: CardHost): Promise<void> {
    const settings = await this.taps.of(async () => {
      const own = await this.settings();
      await own.load();
      return own;
    });
    if (settings) await this.open({ user, listing, host }, settings.current().fullScreen || !this.hasWindow(host));
  }

  hasWindow(host: CardHost): boolean {
    return HOSTS_WITH_WINDOW.includes(host);
  }

  /** From the window to the full screen and back, with the same person. */
  async changeForm(player: PromoPlayer): Promise<void> {
    const settings = await this.settings();
    const fullScreen = !settings.current().fullScreen;
    settings.change({ fullScreen });
    await this.open(player, fullScreen);
  }

  close(): void {
    this.layers.close(PLAYER);
  }

  /** Of the feed and the results the server counts what fills the screen, and the way from video to video. */
  note(host: CardHost, action: Activity): void {
    if (this.hasWindow(host)) this.own.saveActivity({ action }).catch(() => undefined);
  }

  private async open(player: PromoPlayer, fullScreen: boolean): Promise<void> {
    if (fullScreen) this.note(player.host, 'play_promo_video');
    await (fullScreen
      ? this.layers.open(PLAYER, () => import('../video-promo-swiper-fullscreen/video-promo-swiper-fullscreen.component')
        .then(m => m.VideoPromoSwiperFullscreenComponent), { host: 'tabs', kind: 'page', inputs: { player } })
      : this.layers.open(PLAYER, () => import('../video-promo-swiper/video-promo-swiper.component')
        .then(m => m.VideoPromoSwiperComponent), { host: 'tabs', kind: 'window', inputs: { player } }));
  }
}

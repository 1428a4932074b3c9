import { inject, Service } from '@angular/core';
import type { PromoStoryGroup } from '@contract/records';
import { Layers } from '../../core/panels/layers';
import { Overlays } from '../../core/panels/overlays';
import { NativeBridge } from '../../platform/native-bridge';
import { Toasts } from '../../ui/toasts';
import { OwnStories } from './own-stories.service';

const [PLAYER, OWN_PLAYER] = ['promo-stories-player', 'my-promo-stories-player'];

/** Plays promo stories over whatever is open. Every call is over when what it opened is closed. */
@Service()
export class PromoStories {
  private readonly layers = inject(Layers);
  private readonly overlays = inject(Overlays);
  private readonly native = inject(NativeBridge);
  private readonly toasts = inject(Toasts);
  private readonly own = inject(OwnStories);

  /** Others' stories, beginning with those of one user and going on with the next. */
  playUser(listing: readonly PromoStoryGroup[], selectedIndex = 0): Promise<void> {
    return this.layers.open(PLAYER, () => import('../promo-stories-player/promo-stories-player.component').then(m => m.PromoStoriesPlayerComponent),
      { host: 'tabs', kind: 'page', inputs: { listing, selectedIndex } });
  }

  /** The own stories, from the first or from the one with this key. Who has none records one. */
  async playOwn(start?: number): Promise<void> {
    try {
      await this.own.ready();
    } catch (error) {
      return this.toasts.failure(error);
    }
    if (!this.own.stories().length) return this.native.send('open_video_promo_stories_recorder');
    await this.layers.open(OWN_PLAYER, () => import('../my-promo-stories-player/my-promo-stories-player.component').then(m => m.MyPromoStoriesPlayerComponent),
      { host: 'tabs', kind: 'page', inputs: { start } });
  }

  get isPlayingOwn(): boolean {
    return this.layers.isOpen(OWN_PLAYER);
  }

  /** Something else takes the screen. */
  close(): void {
    for (const player of [PLAYER, OWN_PLAYER]) this.layers.close(player);
  }

  /** Who gave a high five to the own stories. */
  openReactions(): Promise<void> {
    return this.overlays.modal(() => import('../promo-stories-stats/promo-stories-stats.page').then(m => m.PromoStoriesStatsPage), { isPage: true });
  }
}

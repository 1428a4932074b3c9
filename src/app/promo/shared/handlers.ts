import { inject, Service } from '@angular/core';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { OwnStories } from './own-stories.service';
import { PromoStories } from './promo-stories.service';

/** Takes what the story recorder brings, whichever page is shown meanwhile. */
@Service()
export class PromoHandlers implements RoomHandlers {
  private readonly native = inject(NativeBridge);
  private readonly own = inject(OwnStories);
  private readonly stories = inject(PromoStories);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.native.on('show_loader_promo_stories', () => this.own.isSending.set(true)),
      this.native.on('new_promo_stories', ({ files }) => {
        const isFirst = !this.own.stories().length;
        const first = this.own.add(files);
        if (isFirst || this.stories.isPlayingOwn) void this.stories.playOwn(first);
      }),
      this.native.on('hide_loader_promo_stories', record => void this.own.receive(record?.files)),
    );
    return () => subscriptions.end();
  }
}

import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { UserProvider } from '../../core/users/user-provider';
import type { End } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { Toasts } from '../../ui/toasts';

/** Has the server prepare the recorded stories that the phone has sent, whichever page is shown meanwhile. */
@Service()
export class SentStories implements RoomHandlers {
  private readonly native = inject(NativeBridge);
  private readonly bus = inject(EventBus);
  private readonly user = inject(UserProvider);
  private readonly toasts = inject(Toasts);

  start(): End {
    return this.native.on('hide_loader_promo_stories', () => void this.process());
  }

  /** The server may drop some that it can't play. */
  private async process(): Promise<void> {
    const { deleted } = await this.user.doProcessingOfPromoStories().catch(() => ({ deleted: 0 }));
    if (Number(deleted) > 0) {
      void this.toasts.show('niePrzeslanoPliku');
      this.bus.publish('my-promo-stories:reload');
    } else {
      this.bus.publish('my-promo-stories:sent');
    }
  }
}

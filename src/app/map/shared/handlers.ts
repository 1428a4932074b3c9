import { inject, Service } from '@angular/core';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { injectLater } from '../../platform/inject-later';
import type { End } from '../../platform/listeners';

/** Whoever shows where they are is followed on, also after the app was closed in between. */
@Service()
export class MapHandlers implements RoomHandlers {
  private readonly storage = inject(KeyValueStore);
  private readonly window = injectLater(() => import('../own-window/presence-window.service').then(m => m.PresenceWindow));

  start(): End {
    this.followOn().catch(() => undefined);
    return () => undefined;
  }

  private async followOn(): Promise<void> {
    const followed = await this.storage.get('followed_window');
    if (followed && followed.until > Date.now()) await (await this.window()).read();
  }
}

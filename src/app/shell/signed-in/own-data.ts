import { inject, Service } from '@angular/core';
import { AppDatabase } from '../../core/database/app-database';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { ageOf } from '../../core/language/age';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { NotificationCounter } from '../../notifications/shared/notification-counter.service';
import { type End, Subscriptions } from '../../platform/listeners';
import { ApiPromoVideo } from '../../promo/shared/api-promo-video';
import { OwnPresence } from '../shared/own-presence.service';

/** Keeps what the app knows about the signed-in user up to date, and tells the screens. */
@Service()
export class OwnData implements RoomHandlers {
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiPromoVideo);
  private readonly database = inject(AppDatabase);
  private readonly counter = inject(NotificationCounter);
  private readonly presence = inject(OwnPresence);
  private readonly storage = inject(KeyValueStore);
  private readonly socket = inject(SocketChannel);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.socket.onConnected(again => {
        // What came in before has gone unheard.
        this.counter.refresh();
        // Another device may have chosen a presence meanwhile.
        if (again) this.quietly(this.presence.refresh());
      }),
      this.socket.on('new_notification', () => this.counter.refresh()),
    );
    this.quietly(
      // An exit that the last run began.
      this.storage.remove('can_close'),
      this.showCached(),
      this.database.updateBlockedUsers(),
    );
    if (this.user.currentUser().is_drovante) this.quietly(this.api.promoVideoProcessing());
    return () => subscriptions.end();
  }

  /** What fails here is tried again by the screen that needs it. */
  private quietly(...steps: Promise<unknown>[]): void {
    for (const step of steps) step.catch(() => undefined);
  }

  /** Lists of the last run, until the fresh ones arrive. */
  private async showCached(): Promise<void> {
    const [notifications, connections] = await Promise.all([this.database.getNotifications(), this.database.connections.getConnections()]);
    this.user.notifications.set(notifications.map(notice => ({ ...notice, ago: ageOf(notice) })));
    this.user.connections.set(connections);
  }
}

import { inject, Service } from '@angular/core';
import { ACTIVITY } from '@contract/times';
import { AppDatabase } from '../../core/database/app-database';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { AppWindow } from '../../platform/app-window';
import { type End, Subscriptions } from '../../platform/listeners';
import { ApiDevice } from '../shared/api-device';

/** Tells the backend every minute that the user is here, and quietens the app while it lies in the background. */
@Service()
export class Activity implements RoomHandlers {
  private readonly api = inject(ApiDevice);
  private readonly database = inject(AppDatabase);
  private readonly window = inject(AppWindow);
  private readonly socket = inject(SocketChannel);

  start(): End {
    const subscriptions = new Subscriptions();
    let timer: ReturnType<typeof setInterval> | undefined;
    const stopPing = () => clearInterval(timer);
    const ping = () => void this.api.sendActivityPing().catch(() => undefined);
    const startPing = () => {
      stopPing();
      // Who has just come can be called at once.
      ping();
      timer = setInterval(ping, ACTIVITY.ping * 1000);
    };
    startPing();
    subscriptions.add(
      stopPing,
      this.socket.on('user_blocked', () => void this.reloadBlocked()),
      this.window.onEnterBackground(stopPing),
      this.window.onLeaveBackground(() => {
        startPing();
        void this.reloadBlocked();
      }),
    );
    return () => subscriptions.end();
  }

  /** Somebody may have blocked the user meanwhile. */
  async reloadBlocked(): Promise<void> {
    await this.database.updateBlockedUsers().catch(() => undefined);
  }
}

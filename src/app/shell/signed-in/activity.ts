import { inject, Service } from '@angular/core';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { UserProvider } from '../../core/users/user-provider';
import { AppWindow } from '../../platform/app-window';
import { type End, Subscriptions } from '../../platform/listeners';

const PING_MS = 60_000;

/** Tells the backend every minute that the user is here, and quietens the app while it lies in the background. */
@Service()
export class Activity implements RoomHandlers {
  private readonly user = inject(UserProvider);
  private readonly database = inject(AppDatabase);
  private readonly window = inject(AppWindow);
  private readonly bus = inject(EventBus);
  private readonly socket = inject(SocketChannel);

  start(): End {
    const subscriptions = new Subscriptions();
    let timer: ReturnType<typeof setInterval> | undefined;
    const stopPing = () => clearInterval(timer);
    const startPing = () => {
      stopPing();
      timer = setInterval(() => this.user.sendActivityPing().catch(() => undefined), PING_MS);
    };
    startPing();
    subscriptions.add(
      stopPing,
      this.socket.on('user_blocked', () => void this.reloadBlocked()),
      this.window.onEnterBackground(() => {
        stopPing();
        this.bus.publish('video:top-promo-pause');
      }),
      this.window.onLeaveBackground(() => {
        startPing();
        void this.reloadBlocked();
        this.bus.publish('reload-chats-after-bg');
        this.bus.publish('promo-stories:play');
      }),
    );
    return () => subscriptions.end();
  }

  /** Somebody may have blocked the user meanwhile. */
  async reloadBlocked(): Promise<void> {
    try {
      await this.database.updateBlockedUsers();
    } catch {
      return;
    }
    this.bus.publish('messenger:check-blocked');
    this.bus.publish('profile:check-blocked');
  }
}

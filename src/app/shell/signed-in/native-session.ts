import { inject, Service } from '@angular/core';
import { Session } from '../../accounts/shared/session.service';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { StartGate } from '../../core/helpers/start-gate';
import { ApiNotifications } from '../../core/requests/api-notifications';
import { UserProvider } from '../../core/users/user-provider';
import { Feed } from '../../feed/shared/feed.service';
import { AppWindow } from '../../platform/app-window';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import type { NativeEvents } from '../../platform/native-events';
import { Contact } from '../../profiles/shared/contact.service';
import { OwnPresence } from '../shared/own-presence.service';

/** What the phone's native layer decides about the session: who is signed in, and what a return to the app needs. */
@Service()
export class NativeSession implements RoomHandlers {
  private readonly native = inject(NativeBridge);
  private readonly session = inject(Session);
  private readonly gate = inject(StartGate);
  private readonly window = inject(AppWindow);
  private readonly presence = inject(OwnPresence);
  private readonly notifications = inject(ApiNotifications);
  private readonly user = inject(UserProvider);
  private readonly socket = inject(SocketChannel);
  private readonly contact = inject(Contact);
  private readonly feed = inject(Feed);
  private readonly bus = inject(EventBus);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.native.on('master_login', record => void this.signIn(record)),
      this.native.on('master_logout', () => void this.signOut()),
      this.native.on('app-reload-after-video', userId => void this.refreshAfterCall(userId)),
      // How long the app was away: long, for a while, or hardly.
      this.native.on('diff1', () => this.gate.isFree() ? this.window.restart() : void this.resume()),
      this.native.on('diff2', () => {
        void this.feed.reload();
        void this.resume();
      }),
      this.native.on('diff3', () => void this.resume()),
    );
    return () => subscriptions.end();
  }

  private async signIn(record?: Partial<NativeEvents['master_login']>): Promise<void> {
    if (!record) return;
    await this.session.forgetEverything(null);
    if (record.token && record.user_id) {
      await this.session.takeOver(record.token, record.user_id, record.dark_mode ?? false, record.application_language);
    }
    this.window.restart();
  }

  private async signOut(): Promise<void> {
    await this.session.forgetEverything(null);
    this.window.restart();
  }

  private async resume(): Promise<void> {
    const { counter } = await this.notifications.counterChat().catch(() => ({ counter: 0 }));
    if (counter) this.user.chatCounter.set(counter);
    await this.presence.join();
  }

  private async refreshAfterCall(userId: number): Promise<void> {
    void this.feed.reload();
    this.contact.refresh(userId);
    this.bus.publish('wallet:changed');
    this.bus.publish('connections:changed');
    this.socket.connect();
    // While the phone drew the call, nobody here asked for it.
    this.presence.refresh().catch(() => undefined);
    await this.user.getMyAccountAndData().catch(() => undefined);
  }
}

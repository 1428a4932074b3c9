import { inject, Service } from '@angular/core';
import type { PendingConnection } from '@contract/records';
import { FirstLists } from '../../accounts/shared/first-lists.service';
import { Naming } from '../../accounts/shared/naming.service';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import { NavParamsService } from '../../core/pages/nav-params.service';
import { ApiProfile } from '../../core/requests/api-profile';
import { ApiError } from '../../core/requests/api.service';
import { UserProvider } from '../../core/users/user-provider';
import { AppWindow } from '../../platform/app-window';
import { NativeBridge } from '../../platform/native-bridge';
import { ApiDevice } from '../shared/api-device';
import { Covers } from '../shared/covers.service';
import { EntryCheck } from '../shared/entry-check.service';
import { uncover } from '../splash';

/** Whoever opens the app sees its logo alone until then. */
const PATIENCE_MS = 15_000;

/** Where a start with a stored sign-in leads. "elsewhere": something else has the screen. */
export type Destination = 'start-tabs' | 'location-drovante' | 'auth' | 'update' | 'offline' | 'elsewhere';

/** The part of the start that only signed-in people need: loads their account and sees what it asks for. */
@Service()
export class AccountStart {
  private readonly entry = inject(EntryCheck);
  private readonly user = inject(UserProvider);
  private readonly profile = inject(ApiProfile);
  private readonly api = inject(ApiDevice);
  private readonly lists = inject(FirstLists);
  private readonly naming = inject(Naming);
  private readonly socket = inject(SocketChannel);
  private readonly native = inject(NativeBridge);
  private readonly window = inject(AppWindow);
  private readonly covers = inject(Covers);
  private readonly params = inject(NavParamsService);
  private readonly bus = inject(EventBus);

  async run(): Promise<Destination> {
    // Most starts lead to the feed: its first cards come with the account.
    this.lists.load();
    try {
      await Promise.race([this.user.getMyAccountAndData(), new Promise((_, reject) => setTimeout(reject, PATIENCE_MS))]);
    } catch (error) {
      // A refused token leads to the sign-in page by itself.
      return error instanceof ApiError && error.status === 401 ? 'elsewhere' : 'offline';
    }
    switch (this.entry.obstacle()) {
      case 'break':
        this.covers.showTechnicalBreak();
        uncover();
        void this.waitForEndOfBreak();
        return 'elsewhere';
      case 'update':
        this.api.clearPushToken().catch(() => undefined);
        this.window.clearNotices();
        return 'update';
    }
    // The sign-in page asks for the nick.
    if (await this.naming.resume()) return 'auth';
    const account = this.user.currentUser();
    this.native.send('lock');
    this.bus.publish('session:started');
    return this.takeUp(account.pendingConnectionStatus ? account.pendingConnection : null);
  }

  /** An event tells it, unless the break ends before the connection stands. */
  private async waitForEndOfBreak(): Promise<void> {
    await this.socket.connected();
    await this.user.getMyAccountAndData().catch(() => undefined);
    if (!this.user.currentUser().technicalBreak) this.window.restart();
  }

  /** A connection that waits for the user. */
  private async takeUp(pending?: PendingConnection | null): Promise<Destination> {
    if (!pending) return 'start-tabs';
    // The room of the calls rings by itself.
    if (pending.type === 'video') return 'start-tabs';
    const { user } = await this.profile.getProfileByUserId(pending.caller.id).catch(() => ({ user: pending.caller }));
    await this.params.write('nav-params', { userId: user, from_make_deal: pending.from_make_deal });
    return 'location-drovante';
  }
}

import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { UserRecord } from '@contract/records';
import type { BackFlag } from '../../core/back-button-options';
import { EventBus } from '../../core/event-bus';
import { Layers } from '../../core/layers';
import { type End, Subscriptions } from '../../core/listeners';
import type { RoomHandlers } from '../../core/room-handlers';
import { type ShownUser, UserProvider } from '../../core/user-provider';
import type { CardHostFlag } from './user-profile/user-profile.component';

const CARD = 'user-profile';

/** Who shows the card, and what the back button finds set meanwhile. */
interface Opening {
  host: CardHostFlag;
  flag: BackFlag;
  /** Over everything. Otherwise it lies over the tabs, where conversations open over it. */
  onTop?: boolean;
}

const FROM_MODULE: Record<NonNullable<ShownUser['module']>, Opening | null> = {
  StartPage: { host: 'showInStartPage', flag: 'showProfile' },
  NotificationPage: { host: 'showInAllNotifications', flag: 'showProfileFromNotifications' },
  MessengerPage: { host: 'showInAllNotifications', flag: 'showProfileFromMessenger', onTop: true },
  ReactionStatsPage: { host: 'showInAllNotifications', flag: 'showProfileFromNotifications', onTop: true },
  '': null,
};

/** Shows the profile card over whatever asks for it; there is one at a time. */
@Service()
export class ProfileHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly layers = inject(Layers);
  private readonly router = inject(Router);
  private readonly shown = inject(UserProvider).showUser;
  private isOnTop = false;

  start(): End {
    const subscriptions = new Subscriptions();
    const open = (user: UserRecord, opening: Opening) => void this.open(user, opening);
    subscriptions.add(
      this.shown.subscribe(({ module, user }) => {
        const opening = module && FROM_MODULE[module];
        if (user && opening) open(user, opening);
        else if (!user) this.layers.close(CARD);
      }),
      this.bus.subscribe('open-user-from-notification', user =>
        open(user, { host: 'showInAllNotifications', flag: 'showProfileFromNotifications' })),
      this.bus.subscribe('open-user-from-wallet', user =>
        open(user, { host: 'showInAllNotifications', flag: 'showProfileFromWallet' })),
      this.bus.subscribe('modal-search-results:show-client', ({ user }) =>
        open(user, { host: 'showInSearchResults', flag: 'showProfileInModal' })),
      this.bus.subscribe('modal-map:show-client', ({ user }) => open(user, { host: 'showInModalMap', flag: 'showProfileInModal' })),
      this.bus.subscribe('maps:show-client', ({ user }) => open(user, { host: 'showInMaps', flag: 'showProfile' })),
      ...([
        'close-user-profile', 'close-user-profile-notifications', 'close-user-profile-wallet', 'close-user-profile-in-map',
        'close-user-profile-modal-map', 'close-user-profile-search-results', 'close-user-profile-in-settings', 'showProfileInModal:close',
      ] as const).map(topic => this.bus.subscribe(topic, () => this.close())),
      this.bus.subscribe('app:chat-is-opening', () => this.isOnTop && this.close()),
      () => this.close(),
    );
    return () => subscriptions.end();
  }

  private async open(user: UserRecord, { host, flag, onTop }: Opening): Promise<void> {
    this.isOnTop = onTop || !this.router.url.startsWith('/start-tabs');
    await this.layers.open(CARD, () => import('./user-profile/user-profile.component').then(m => m.UserProfileComponent),
      { host: this.isOnTop ? 'root' : 'tabs', inputs: { clientViewDataInput: user, [host]: true }, flag, hidesModals: true });
  }

  private close(): void {
    if (this.shown().user) this.shown.set({ module: null, user: null });
    this.layers.close(CARD);
  }
}

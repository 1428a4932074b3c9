import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import type { BackFlag } from '../../core/back-button-options';
import { EventBus } from '../../core/event-bus';
import { Layers } from '../../core/layers';
import { type End, Subscriptions } from '../../core/listeners';
import type { RoomHandlers } from '../../core/room-handlers';
import { type ShownUser, UserProvider } from '../../core/user-provider';
import type { CardHostFlag } from './user-profile/user-profile.component';

const CARD = 'user-profile';

/** Who shows a card, what the back button finds set meanwhile, and whether open modals make room. */
interface Opening { host: CardHostFlag; flag: BackFlag; hidesModals?: boolean }

const FROM_MODULE: Record<NonNullable<ShownUser['module']>, Opening | null> = {
  StartPage: { host: 'showInStartPage', flag: 'showProfile' },
  NotificationPage: { host: 'showInAllNotifications', flag: 'showProfileFromNotifications' },
  MessengerPage: { host: 'showInAllNotifications', flag: 'showProfileFromMessenger' },
  ReactionStatsPage: { host: 'showInAllNotifications', flag: 'showProfileFromNotifications' },
  '': null,
};

/** Shows the profile card over whatever asks for it; there is one at a time. */
@Service()
export class ProfileHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly layers = inject(Layers);
  private readonly shown = inject(UserProvider).showUser;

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
        open(user, { host: 'showInAllNotifications', flag: 'showProfileFromNotifications', hidesModals: true })),
      this.bus.subscribe('open-user-from-wallet', user =>
        open(user, { host: 'showInAllNotifications', flag: 'showProfileFromWallet', hidesModals: true })),
      this.bus.subscribe('modal-search-results:show-client', ({ user }) =>
        open(user, { host: 'showInSearchResults', flag: 'showProfileInModal' })),
      this.bus.subscribe('modal-map:show-client', ({ user }) => open(user, { host: 'showInModalMap', flag: 'showProfileInModal' })),
      this.bus.subscribe('maps:show-client', ({ user }) => open(user, { host: 'showInMaps', flag: 'showProfile' })),
      ...([
        'close-user-profile', 'close-user-profile-notifications', 'close-user-profile-wallet', 'close-user-profile-in-map',
        'close-user-profile-modal-map', 'close-user-profile-search-results', 'close-user-profile-in-settings', 'showProfileInModal:close',
      ] as const).map(topic => this.bus.subscribe(topic, () => this.close())),
      () => this.close(),
    );
    return () => subscriptions.end();
  }

  private async open(user: UserRecord, { host, flag, hidesModals }: Opening): Promise<void> {
    await this.layers.open(CARD, () => import('./user-profile/user-profile.component').then(m => m.UserProfileComponent),
      { inputs: { clientViewDataInput: user, [host]: true }, flag, hidesModals });
  }

  private close(): void {
    if (this.shown().user) this.shown.set({ module: null, user: null });
    this.layers.close(CARD);
  }
}

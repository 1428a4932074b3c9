import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { Overlays } from '../../core/panels/overlays';

/** What can be asked. */
export type ConfirmationKind =
  | 'logout' | 'quit' | 'endTransmission' | 'ConfirmAvatarRemovePage' | 'ConfirmVideoRemovePage' | 'ConfirmPromoStoryRemovePage'
  | 'clearHistorySearch' | 'clearHistoryMessage' | 'clearHistoryNotification' | 'clearHistoryCall'
  | 'deleteBlockedUser' | 'deleteFavouriteUser';

const load = () => import('../modal-settings-confirmation/modal-settings-confirmation.page').then(m => m.ModalSettingsConfirmationPage);

/** The app's one yes/no question. */
@Service()
export class Confirmation {
  private readonly overlays = inject(Overlays);

  /**
   * Runs what was confirmed, while the question waits, and answers whether that is done. What fails is said, and can be
   * tried again.
   */
  ask(modalPage: ConfirmationKind, run?: () => unknown, about?: Pick<UserRecord, 'nick'>): Promise<boolean> {
    return this.overlays.ask(load, { modalPage, run, userNick: about?.nick });
  }

  /** Loads the question ahead, where the network may be gone when it is asked. */
  prepare(): void {
    load().catch(() => undefined);
  }
}

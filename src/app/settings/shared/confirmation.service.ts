import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { Overlays } from '../../core/overlays';

/** What can be asked. */
export type ConfirmationKind =
  | 'logout' | 'quit' | 'ConfirmAvatarRemovePage' | 'ConfirmVideoRemovePage' | 'ConfirmPromoStoryRemovePage'
  | 'clearHistorySearch' | 'clearHistoryMessage' | 'clearHistoryNotification' | 'clearHistoryCall'
  | 'deleteBlockedUser' | 'deleteFavouriteUser';

/** The app's one yes/no question. It only asks; what a yes leads to is up to whoever asked. */
@Service()
export class Confirmation {
  private readonly overlays = inject(Overlays);

  ask(modalPage: ConfirmationKind, about?: Pick<UserRecord, 'id'> & Partial<UserRecord>): Promise<boolean> {
    return this.overlays.ask(
      () => import('../modal-settings-confirmation/modal-settings-confirmation.page').then(m => m.ModalSettingsConfirmationPage),
      'nav-params-modal-confirmation',
      { modalPage, ...(about && { userId: about.id }), ...(about?.nick && { user: about as UserRecord }) },
    );
  }
}

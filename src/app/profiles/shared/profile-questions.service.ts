import { inject, Service } from '@angular/core';
import { Overlays } from '../../core/panels/overlays';
import type { PromoEditorAction } from '../dropdown-profile-preview/dropdown-profile-preview.page';

/** What the editors of the own profile ask. */
@Service()
export class ProfileQuestions {
  private readonly overlays = inject(Overlays);

  /** Whether the Drovante creator is left. A yes runs `deleteEntered`, and is over when that is done. */
  leaveCreator(deleteEntered: () => Promise<void>): Promise<boolean> {
    return this.overlays.ask(
      () => import('../modal-creator-drovante-cancel/modal-creator-drovante-cancel.page').then(m => m.ModalCreatorDrovanteCancelPage),
      { run: deleteEntered },
    );
  }

  /** What to do with the own promo video; `event` is the tap on the menu's button. */
  promoVideo(event: Event): Promise<PromoEditorAction | undefined> {
    return this.overlays.popover(
      () => import('../dropdown-profile-preview/dropdown-profile-preview.page').then(m => m.DropdownProfilePreviewPage), { event });
  }
}

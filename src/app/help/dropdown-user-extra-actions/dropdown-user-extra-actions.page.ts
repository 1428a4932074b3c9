/*
 * Offers actions on the user's own account and closes the panel with the one that was tapped,
 * leaving the work to the opener. Removing the picture is listed only while the account has a
 * picture size; showing the profile is there in any case.
 */
import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { personOutline, trashOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';

/**
 * The values that the template passes to close(), and so what the opener of the menu has to
 * handle.
 */
export type OwnAccountAction = 'delete-avatar' | 'show-profile';

/** The menu of the client's own account screen. It only answers the choice. */
@Component({
  selector: 'page-dropdown-user-extra-actions',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (account().picture_size) {
      <button type="button" class="list-row" (click)="panel.close('delete-avatar')">
        <ion-icon [icon]="trashIcon" aria-hidden="true" />
        <span class="text">{{ 'usunZdjecieProfilowe' | translate }}</span>
      </button>
    }
    <button type="button" class="list-row" (click)="panel.close('show-profile')">
      <ion-icon [icon]="profileIcon" aria-hidden="true" />
      <span class="text">{{ 'pokazProfil' | translate }}</span>
    </button>
  `,
})
export class DropdownUserExtraActionsPage {
  /**
   * The signal itself and not a copy of its value, so the delete row follows the account while the
   * menu is open.
   */
  protected readonly account = inject(UserProvider).currentUser;
  protected readonly panel = inject(Panel<OwnAccountAction>);
  protected readonly trashIcon = trashOutline;
  protected readonly profileIcon = personOutline;
}

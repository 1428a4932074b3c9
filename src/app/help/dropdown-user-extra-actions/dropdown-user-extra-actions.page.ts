import { Component, inject } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList, PopoverController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { personOutline, trashOutline } from 'ionicons/icons';

export type OwnAccountAction = 'delete-avatar' | 'show-profile';

/** The menu of the client's own account screen. It only answers the choice. */
@Component({
  selector: 'page-dropdown-user-extra-actions',
  imports: [IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  template: `
    <ion-list lines="none">
      <ion-item button [detail]="false" (click)="sendEvent('delete-avatar')">
        <ion-icon slot="start" [icon]="trashIcon" aria-hidden="true" />
        <ion-label>{{ 'usunZdjecieProfilowe' | translate }}</ion-label>
      </ion-item>
      <ion-item button [detail]="false" (click)="sendEvent('show-profile')">
        <ion-icon slot="start" [icon]="profileIcon" aria-hidden="true" />
        <ion-label>{{ 'pokazProfil' | translate }}</ion-label>
      </ion-item>
    </ion-list>
  `,
})
export class DropdownUserExtraActionsPage {
  private readonly popovers = inject(PopoverController);
  protected readonly trashIcon = trashOutline;
  protected readonly profileIcon = personOutline;

  protected sendEvent(action: OwnAccountAction): void {
    void this.popovers.dismiss({ action });
  }
}

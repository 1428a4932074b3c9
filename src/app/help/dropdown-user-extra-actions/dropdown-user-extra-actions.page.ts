import { Component, inject } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { personOutline, trashOutline } from 'ionicons/icons';
import { Panel } from '../../core/panel';

export type OwnAccountAction = 'delete-avatar' | 'show-profile';

/** The menu of the client's own account screen. It only answers the choice. */
@Component({
  selector: 'page-dropdown-user-extra-actions',
  imports: [IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  template: `
    <ion-list lines="none">
      <ion-item button [detail]="false" (click)="panel.close('delete-avatar')">
        <ion-icon slot="start" [icon]="trashIcon" aria-hidden="true" />
        <ion-label>{{ 'usunZdjecieProfilowe' | translate }}</ion-label>
      </ion-item>
      <ion-item button [detail]="false" (click)="panel.close('show-profile')">
        <ion-icon slot="start" [icon]="profileIcon" aria-hidden="true" />
        <ion-label>{{ 'pokazProfil' | translate }}</ion-label>
      </ion-item>
    </ion-list>
  `,
})
export class DropdownUserExtraActionsPage {
  protected readonly panel = inject(Panel<OwnAccountAction>);
  protected readonly trashIcon = trashOutline;
  protected readonly profileIcon = personOutline;
}

import { Component, inject } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { trashOutline } from 'ionicons/icons';
import { Panel } from '../../core/panel';

export type PromoEditorAction = 'delete-promo-video';

/** The menu of the promo video and cover editor. It only answers the choice. */
@Component({
  selector: 'page-dropdown-profile-preview',
  imports: [IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  template: `
    <ion-list lines="none">
      <ion-item button [detail]="false" (click)="panel.close('delete-promo-video')">
        <ion-icon slot="start" [icon]="trashIcon" aria-hidden="true" />
        <ion-label>{{ 'usunPromoStory' | translate }}</ion-label>
      </ion-item>
    </ion-list>
  `,
})
export class DropdownProfilePreviewPage {
  protected readonly panel = inject(Panel<PromoEditorAction>);
  protected readonly trashIcon = trashOutline;
}

import { Component, inject } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList, PopoverController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { trashOutline } from 'ionicons/icons';

export type PromoEditorAction = 'delete-promo-video';

/** The menu of the promo video and cover editor. It only answers the choice. */
@Component({
  selector: 'page-dropdown-profile-preview',
  imports: [IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  template: `
    <ion-list lines="none">
      <ion-item button [detail]="false" (click)="sendEvent('delete-promo-video')">
        <ion-icon slot="start" [icon]="trashIcon" aria-hidden="true" />
        <ion-label>{{ 'usunPromoStory' | translate }}</ion-label>
      </ion-item>
    </ion-list>
  `,
})
export class DropdownProfilePreviewPage {
  private readonly popovers = inject(PopoverController);
  protected readonly trashIcon = trashOutline;

  protected sendEvent(action: PromoEditorAction): void {
    void this.popovers.dismiss({ action });
  }
}

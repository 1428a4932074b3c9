import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { trashOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';

export type PromoEditorAction = 'delete-promo-video';

/** The menu of the promo video and cover editor. It only answers the choice. */
@Component({
  selector: 'page-dropdown-profile-preview',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" class="list-row" (click)="panel.close('delete-promo-video')">
      <ion-icon [icon]="trashIcon" aria-hidden="true" />
      <span class="text">{{ 'usunPromoStory' | translate }}</span>
    </button>
  `,
})
export class DropdownProfilePreviewPage {
  protected readonly panel = inject(Panel<PromoEditorAction>);
  protected readonly trashIcon = trashOutline;
}

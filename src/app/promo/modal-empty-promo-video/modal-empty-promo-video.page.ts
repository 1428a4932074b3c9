import { Component, inject, ViewEncapsulation } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline, videocamOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';

/** Tells a Drovante that the promo video comes first. */
@Component({
  selector: 'page-modal-empty-promo-video',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <button type="button" class="icon-button" [attr.aria-label]="'zamknij' | translate" (click)="panel.close(false)">
      <ion-icon [icon]="icons.closeOutline" aria-hidden="true" />
    </button>
    <ion-icon [icon]="icons.videocamOutline" aria-hidden="true" />
    <h1>{{ 'najpierwPromoVideo' | translate }}</h1>
    <p class="soft">{{ 'toNajwazniejszeWideoBedzieWyswietlane' | translate }}</p>
    <ion-button class="main-action" expand="block" (click)="panel.close(true)">{{ 'dodajPromoVideo' | translate }}</ion-button>
  `,
  styles: `
    ion-modal.modal-empty-promo-video {
      --width: 310px;
      --height: 350px;
      --border-radius: 20px;
    }
    page-modal-empty-promo-video.ion-page {
      display: grid;
      grid-template-rows: auto auto auto 1fr auto;
      justify-items: center;
      height: 100%;
      padding: 4px 20px 20px;
      text-align: center;
    }
    page-modal-empty-promo-video .icon-button {
      justify-self: end;
      margin-inline-end: -16px;
      color: var(--drovo-text);
      font-size: 28px;
    }
    page-modal-empty-promo-video > ion-icon {
      color: var(--drovo-link);
      font-size: 44px;
    }
    page-modal-empty-promo-video h1 {
      margin: 12px 0;
      font-size: 20px;
    }
    page-modal-empty-promo-video p {
      margin: 0;
      line-height: 1.45;
    }
    page-modal-empty-promo-video ion-button {
      width: 100%;
      margin: 12px 0 0;
    }
  `,
  // The window itself is made outside the template.
  encapsulation: ViewEncapsulation.None,
})
export class ModalEmptyPromoVideoPage {
  protected readonly panel = inject(Panel<boolean>);
  protected readonly icons = { closeOutline, videocamOutline };
}

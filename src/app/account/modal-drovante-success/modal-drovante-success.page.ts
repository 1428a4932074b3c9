import { Component, inject } from '@angular/core';
import { IonContent, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkCircle, close } from 'ionicons/icons';
import { Pages } from '../../core/pages/pages';

/** Congratulates somebody who has become a Drovante. */
@Component({
  selector: 'page-modal-drovante-success',
  imports: [IonContent, IonIcon, TranslatePipe],
  template: `
    <ion-content>
      <main>
        <section class="card">
          <button type="button" class="icon-button" [attr.aria-label]="'zamknij' | translate" (click)="closeModal()">
            <ion-icon [icon]="icons.close" aria-hidden="true" />
          </button>
          <ion-icon [icon]="icons.checkmarkCircle" aria-hidden="true" />
          <h1>{{ 'beadrovante' | translate }}</h1>
          <p>{{ 'gratulacjeDrovante' | translate }}</p>
        </section>
      </main>
    </ion-content>
  `,
  styles: `
    main {
      display: grid;
      place-content: center;
      min-height: 100%;
      padding: 16px;
    }
    section {
      position: relative;
      display: grid;
      justify-items: center;
      gap: 12px;
      max-width: 330px;
      padding: 48px 20px 32px;
      border-radius: 25px;
      text-align: center;
    }
    section > ion-icon {
      color: var(--drovo-blue);
      font-size: 88px;
    }
    h1,
    p {
      margin: 0;
    }
    h1 {
      font-size: 20px;
    }
    .icon-button {
      position: absolute;
      inset-block-start: 8px;
      inset-inline-end: 8px;
    }
    .icon-button ion-icon {
      padding: 5px;
      border-radius: 50%;
      background: var(--drovo-blue);
      color: var(--drovo-on-brand);
      font-size: 18px;
    }
  `,
})
export class ModalDrovanteSuccessPage {
  private readonly pages = inject(Pages);
  protected readonly icons = { checkmarkCircle, close };

  protected closeModal(): void {
    void this.pages.openTab();
  }
}

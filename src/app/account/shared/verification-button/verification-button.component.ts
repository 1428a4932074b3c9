import { Component, inject } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkCircle, checkmarkCircleOutline } from 'ionicons/icons';
import { Verification } from '../verification.service';

/** On the own profile: the next step of the verification, or that it is done. */
@Component({
  selector: 'verification-button',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    @if (verification.stage() === 'verified') {
      <ion-icon [icon]="icons.checkmarkCircle" aria-hidden="true" /> {{ 'zweryfikowany' | translate }}
    } @else {
      <ion-button fill="outline" expand="block" (click)="verification.goOn()">
        <ion-icon slot="start" [icon]="icons.checkmarkCircleOutline" aria-hidden="true" />
        {{ (verification.stage() === 'enterCode' ? 'wpiszKod' : 'zweryfikujProfil') | translate }}
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: 8px;
      min-height: 50px;
      color: var(--drovo-active-text);
      font-weight: 600;
    }
    :host > ion-icon {
      font-size: 24px;
    }
    ion-button {
      --border-color: var(--drovo-active);
      --color: var(--drovo-active-text);
      width: 100%;
      margin: 0;
      text-transform: uppercase;
    }
  `,
})
export class VerificationButtonComponent {
  protected readonly verification = inject(Verification);
  protected readonly icons = { checkmarkCircle, checkmarkCircleOutline };
}

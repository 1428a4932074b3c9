import { Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkCircle, chevronForward } from 'ionicons/icons';
import { Verification } from '../verification.service';

/** The row that names the stage of the verification and leads to the next. */
@Component({
  selector: 'user-verification',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (stage(); as stage) {
      <button type="button" class="list-row" [disabled]="isVerified()" (click)="verifyAccount()">
        <span class="text">
          @if (isVerified()) {
            {{ 'zweryfikowany' | translate }}
          } @else {
            {{ 'weryfikacjaKonta' | translate }}
            @if (stage === 'enterCode') { ({{ 'wpiszKod' | translate }}) }
          }
        </span>
        <ion-icon [icon]="isVerified() ? icons.checkmarkCircle : icons.chevronForward" [attr.flip-rtl]="isVerified() ? null : ''" aria-hidden="true" />
      </button>
    }
  `,
  styles: ':host { display: block }',
})
export class UserVerificationComponent {
  private readonly verification = inject(Verification);
  protected readonly stage = this.verification.stage;
  protected readonly isVerified = computed(() => this.stage() === 'verified');
  protected readonly icons = { checkmarkCircle, chevronForward };

  protected verifyAccount(): void {
    void this.verification.goOn();
  }
}

import { Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, shieldCheckmark, shieldCheckmarkOutline } from 'ionicons/icons';
import { Verification } from '../verification.service';

/** The row that names the stage of the verification and leads to the next. */
@Component({
  selector: 'button[user-verification]',
  imports: [IonIcon, TranslatePipe],
  template: `
    <ion-icon [class.done]="isVerified()" [icon]="isVerified() ? icons.shieldCheckmark : icons.shieldCheckmarkOutline" aria-hidden="true" />
    <span class="text">
      @if (isVerified()) {
        {{ 'zweryfikowany' | translate }}
      } @else {
        {{ 'weryfikacjaKonta' | translate }}
        @if (stage() === 'enterCode') { ({{ 'wpiszKod' | translate }}) }
      }
    </span>
    @if (!isVerified()) {
      <ion-icon [icon]="icons.chevronForward" aria-hidden="true" flip-rtl />
    }
  `,
  styles: '.done { color: var(--drovo-active-text) }',
  host: { type: 'button', class: 'list-row', '[disabled]': '!stage() || isVerified()', '(click)': 'verifyAccount()' },
})
export class UserVerificationComponent {
  private readonly verification = inject(Verification);
  protected readonly stage = this.verification.stage;
  protected readonly isVerified = computed(() => this.stage() === 'verified');
  protected readonly icons = { chevronForward, shieldCheckmark, shieldCheckmarkOutline };

  protected verifyAccount(): void {
    void this.verification.goOn();
  }
}

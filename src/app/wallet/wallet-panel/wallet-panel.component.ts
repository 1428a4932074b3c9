/*
 * Shows the balance in a sheet, with a button that opens the way to add credit. The amount comes
 * from the shared `Balance`, which is asked to read anew as soon as the panel is created. Until
 * there is an amount, the template shows a placeholder, or a link to try again if reading has
 * failed.
 */
import { Component, inject } from '@angular/core';
import { IonButton, IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { LEAST_CONNECTION_CENTS } from '@contract/words';
import { AmountPipe } from '../../ui/amount.pipe';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { Balance } from '../shared/balance.service';
import { MoneyPanels } from '../shared/money-panels.service';

/** The balance is too low for a connection: shows it, and leads to the sheet that adds credit. */
@Component({
  selector: 'wallet-panel',
  imports: [AmountPipe, IonButton, IonSkeletonText, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'portfel' | translate">
      @if ((balance.cents()?.total ?? 0) < least) {
        <p>{{ 'wallet0value' | translate }} <b>{{ 'doladuj' | translate }}</b></p>
      }
      <div>
        <span class="soft">{{ 'stanKonta' | translate }}</span>
        @if (balance.cents(); as cents) {
          <strong dir="ltr">{{ '$' }}{{ cents.total / 100 | amount }}</strong>
        } @else if (balance.hasFailed()) {
          <button type="button" class="link" (click)="balance.refresh()">{{ 'odswiez' | translate }}</button>
        } @else {
          <ion-skeleton-text animated />
        }
        <ion-button class="main-action" (click)="money.addCash()">{{ 'doladuj' | translate }}</ion-button>
      </div>
    </app-sheet>
  `,
  styles: `
    p {
      margin: 8px 8px 16px;
      line-height: 1.5;
      text-align: center;
    }
    div {
      display: grid;
      justify-items: center;
      gap: 8px;
      padding: 20px;
      border-radius: var(--drovo-radius);
      background: var(--drovo-field);
    }
    strong {
      font-size: 34px;
    }
    ion-skeleton-text {
      width: 100px;
      height: 34px;
    }
    ion-button {
      width: min(100%, 280px);
      margin-top: 8px;
    }
  `,
})
export class WalletPanelComponent {
  /**
   * In cents, like the total it is compared with. A balance not known yet counts as 0 there, so
   * the hint to add credit shows at once and goes when enough turns out to be there.
   */
  protected readonly least = LEAST_CONNECTION_CENTS;
  protected readonly money = inject(MoneyPanels);
  /**
   * The template asks for `cents()` before `hasFailed()`, so a known amount is shown even after a
   * failure. It is an object, so a total of 0 still shows as an amount and not as the placeholder;
   * 1250 becomes 12.5 dollars.
   */
  protected readonly balance = inject(Balance);

  constructor() {
    void this.balance.refresh();
  }
}

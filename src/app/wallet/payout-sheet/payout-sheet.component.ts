/*
 * Shows in a sheet how to reach the support about payouts and refunds, with the address taken from
 * the environment. The text stands in the template, marked as English and left to right; only the
 * title is translated.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EventBus } from '../../core/events/event-bus';
import { Panel } from '../../core/panels/panel';
import { ENVIRONMENT } from '../../platform/environment';
import { SheetComponent } from '../../ui/sheet/sheet.component';

/** Payouts are arranged with the support. What it says is English in every language. */
@Component({
  selector: 'payout-sheet',
  imports: [SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'wyplataSrodkow' | translate">
      <div lang="en" dir="ltr">
        <p><b>To withdraw the money you have earned, please contact <a [href]="'mailto:' + email">{{ email }}</a></b></p>
        <p>
          If you want to receive a refund of the funds you have
          <b>added to your drovo wallet, your money will be refunded back to the card from which you have added credit!</b>
          for this purpose please contact <a [href]="'mailto:' + email">{{ email }}</a>
        </p>
      </div>
    </app-sheet>
  `,
  styles: `
    p {
      margin: 0 0 16px;
      line-height: 1.45;
    }
    a {
      color: var(--drovo-link);
      overflow-wrap: anywhere;
    }
  `,
})
export class PayoutSheetComponent {
  protected readonly email = inject(ENVIRONMENT).supportEmail;

  /**
   * A change of the wallet closes the sheet, whatever caused it. The subscription ends with the
   * component, so a later event doesn't call close on a panel that is already gone.
   */
  constructor() {
    const panel = inject(Panel);
    inject(DestroyRef).onDestroy(inject(EventBus).subscribe('wallet:changed', () => panel.close()));
  }
}

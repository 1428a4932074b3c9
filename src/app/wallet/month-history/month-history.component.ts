/*
 * Shows the wallet entries it is given as short rows in a sheet, or a line of text when there are
 * none. It fetches nothing itself and keeps the order of the input.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { WalletEntry } from '@contract/records';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { TransactionRowComponent } from '../transaction-row/transaction-row.component';

/** All money that moved in a month. */
@Component({
  selector: 'month-history',
  imports: [SheetComponent, TransactionRowComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'historiaTransakcji' | translate">
      @if (transactions().length) {
        <div role="list">
          @for (entry of transactions(); track entry.id) {
            <transaction-row [entry]="entry" [short]="true" />
          }
        </div>
      } @else {
        <p class="soft">{{ 'brakTransakcjiWMiesiacu' | translate }}</p>
      }
    </app-sheet>
  `,
})
export class MonthHistoryComponent {
  /**
   * The rows are tracked by id, so an id may occur only once.
   */
  readonly transactions = input.required<readonly WalletEntry[]>();
}

import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { WalletEntry } from '@contract/records';
import { Panel } from '../../core/panels/panel';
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
            <transaction-row [entry]="entry" [short]="true" (left)="panel.close()" />
          }
        </div>
      } @else {
        <p class="soft">{{ 'brakTransakcjiWMiesiacu' | translate }}</p>
      }
    </app-sheet>
  `,
})
export class MonthHistoryComponent {
  protected readonly panel = inject(Panel);
  readonly transactions = input.required<readonly WalletEntry[]>();
}

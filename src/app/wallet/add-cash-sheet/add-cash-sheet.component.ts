/*
 * Puts the top-up form into a sheet and closes the sheet once the form reports that it is done.
 */
import { Component, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { DoAddCashComponent } from '../shared/do-add-cash/do-add-cash.component';

/** Credit can be added over whatever is open. */
@Component({
  selector: 'add-cash-sheet',
  imports: [DoAddCashComponent, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'doladujKontoPlatnosciowe' | translate">
      <do-add-cash [showHeader]="false" (done)="panel.close()" />
    </app-sheet>
  `,
})
export class AddCashSheetComponent {
  protected readonly panel = inject(Panel);
  private readonly payment = viewChild.required(DoAddCashComponent);

  /**
   * The panel gets a function, not a value: the step is read when the function is called, since
   * the required child can't be read before the view exists.
   */
  constructor() {
    // Not while money is on its way.
    this.panel.mayClose = () => this.payment().step() !== 'paying';
  }
}

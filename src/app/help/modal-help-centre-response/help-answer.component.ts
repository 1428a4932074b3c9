/*
 * Shows one fixed question with its answer in a sheet, both taken from the translations; it has no
 * inputs and keeps no state.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SheetComponent } from '../../ui/sheet/sheet.component';

@Component({
  selector: 'help-answer',
  imports: [SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'wiadomosc' | translate">
      <h2>{{ 'pytanieOBrakZarobkow' | translate }}</h2>
      <p>{{ 'odpowiedzOBrakZarobkow' | translate }}</p>
    </app-sheet>
  `,
  styles: `
    h2 {
      margin: 0 0 8px;
      font-size: 17px;
    }
    p {
      margin: 0;
      line-height: 1.45;
    }
  `,
})
export class HelpAnswerComponent {}

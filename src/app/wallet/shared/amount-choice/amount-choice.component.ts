import { Component, input, model, output } from '@angular/core';
import { MaskitoDirective } from '@maskito/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AMOUNT_MASK } from '../../../ui/amount-mask';

/** Amounts to tap on, and a field for any other. "0" stands for that field. */
@Component({
  selector: 'amount-choice',
  imports: [MaskitoDirective, TranslatePipe],
  templateUrl: './amount-choice.component.html',
  styleUrl: './amount-choice.component.css',
})
export class AmountChoiceComponent {
  /** Whole dollars. */
  readonly presets = input.required<readonly number[]>();
  readonly selected = input.required<string>();
  /** What can be spent: without any money nothing can be chosen. */
  readonly most = input(Infinity);
  readonly any = model('');
  readonly choose = output<string>();
  /** What the field takes. */
  readonly mask = input(AMOUNT_MASK);

  /** By a tap or by typing. The focus alone chooses nothing: with a keyboard it passes here on its way to the button. */
  protected chooseAny(): void {
    if (this.selected() !== '0') this.choose.emit('0');
  }

  protected type(event: Event): void {
    this.chooseAny();
    this.any.set((event.target as HTMLInputElement).value);
  }
}

/** The chosen preset, or what stands in the field. NaN when that is no number, 0 when nothing was chosen. */
export const amountOf = (selected: string, any: string): number => Number(selected) || Number(any);

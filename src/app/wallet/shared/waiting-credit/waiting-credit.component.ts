import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AmountPipe } from '../../../ui/amount.pipe';
import { Credits } from '../credits.service';

/** Says that money was paid and is not in the wallet yet. */
@Component({
  selector: 'waiting-credit',
  imports: [AmountPipe, TranslatePipe],
  template: `
    @if (waiting(); as dollars) {
      <p class="money-notice" role="status">
        <b dir="ltr">{{ '$' }}{{ dollars | amount }}</b>
        {{ 'platnoscCzekaNaDoladowanie' | translate }}
      </p>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class WaitingCreditComponent {
  protected readonly waiting = inject(Credits).waiting;
}

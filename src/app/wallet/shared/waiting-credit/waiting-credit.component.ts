/*
 * Shows up to two notices about money that `Credits` knows of, each with its amount in dollars. An
 * amount of zero or none hides its notice, so the component may stand anywhere without taking up
 * room.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AmountPipe } from '../../../ui/amount.pipe';
import { Credits } from '../credits.service';

/** Says that money was paid, or may have been, and is not in the wallet yet. */
@Component({
  selector: 'waiting-credit',
  imports: [AmountPipe, TranslatePipe],
  template: `
    @for (notice of notices; track notice.text) {
      @if (notice.dollars(); as dollars) {
        <p class="money-notice" role="status">
          <b dir="ltr">{{ '$' }}{{ dollars | amount }}</b>
          {{ notice.text | translate }}
        </p>
      }
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class WaitingCreditComponent {
  private readonly credits = inject(Credits);
  /**
   * Holds the functions, not their results: the template calls them, so a notice comes and goes
   * with its amount. Texts must differ, as rows are tracked by them.
   */
  protected readonly notices = [
    { dollars: this.credits.waiting, text: 'platnoscCzekaNaDoladowanie' },
    { dollars: this.credits.unanswered, text: 'przelewBezOdpowiedzi' },
  ];
}

import { Component, computed, input, output, signal } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { cardOutline, closeOutline } from 'ionicons/icons';
import { TEST_CARDS } from '@contract/words';

/** The card provider's payment sheet with its test cards. */
@Component({
  selector: 'card-payment',
  imports: [IonIcon, IonSpinner, TranslatePipe],
  templateUrl: './card-payment.component.html',
  styleUrl: './card-payment.component.css',
  host: { 'aria-labelledby': 'card-payment-title', '(cancel)': 'keepWhilePaying($event)' },
})
export class CardPaymentComponent {
  /** Dollars. */
  readonly value = input.required<number>();
  /** Answers whether the card was accepted; fails when nobody knows. */
  readonly pay = input.required<(card: string) => Promise<boolean>>();
  readonly closed = output<true | null>();

  protected readonly amount = computed(() => `$${this.value().toFixed(2)}`);
  protected readonly cards = [
    { number: TEST_CARDS.accepted, text: 'kartaPrzyjeta' },
    { number: TEST_CARDS.declined, text: 'kartaOdrzucona' },
  ];
  protected readonly chosen = signal<string>(TEST_CARDS.accepted);
  protected readonly isPaying = signal(false);
  protected readonly problem = signal<string | null>(null);

  protected readonly cardIcon = cardOutline;
  protected readonly closeIcon = closeOutline;

  protected choose(card: string): void {
    this.chosen.set(card);
    this.problem.set(null);
  }

  protected async submit(): Promise<void> {
    if (this.isPaying()) return;
    this.isPaying.set(true);
    this.problem.set(null);
    try {
      if (await this.pay()(this.chosen())) this.closed.emit(true);
      else this.problem.set('platnoscOdrzucona');
    } catch {
      this.problem.set('bladWykonywaniaZapytania');
    }
    this.isPaying.set(false);
  }

  /** Money may be on its way: the answer is waited for. */
  protected keepWhilePaying(event: Event): void {
    if (this.isPaying()) event.preventDefault();
  }
}

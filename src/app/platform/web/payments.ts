import { inject, Service } from '@angular/core';
import { ENVIRONMENT } from '../environment';
import { NativeEventChannel } from '../native-events';
import { NativeStore } from '../native-store';
import { CardPaymentComponent } from './card-payment/card-payment.component';
import { Screens } from './screens';

/** Plays the card provider with test cards. The backend books the money; only then is the payment done. */
@Service()
export class Payments {
  private readonly events = inject(NativeEventChannel);
  private readonly store = inject(NativeStore);
  private readonly environment = inject(ENVIRONMENT);
  private readonly screens = inject(Screens);

  async pay(done: 'payment_done' | 'payment_done_fondy'): Promise<void> {
    const value = Number(await this.store.get('value'));
    if (!(value > 0)) return;
    // The id of the session that the backend prepared; the second provider has none.
    const session = done === 'payment_done' ? await this.store.get('session') : null;
    const payment = String(session ?? crypto.randomUUID());
    const paid = await this.screens.open<true>(CardPaymentComponent, {
      value,
      pay: (card: string) => this.charge({ value, card, payment }),
    });
    if (paid) this.events.deliver(done);
  }

  /** Answers whether the card was accepted; fails when nobody knows. */
  private async charge(payment: { value: number; card: string; payment: string }): Promise<boolean> {
    const reply = await fetch(`${this.environment.apiServerURL}/en/api/card-payment/`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${await this.store.get('token')}` },
      body: JSON.stringify(payment),
    });
    if (!reply.ok) throw new Error(`The card provider answered ${reply.status}`);
    return (await reply.json()).status === 'ok';
  }
}

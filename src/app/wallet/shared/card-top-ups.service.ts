import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import { UserProvider } from '../../core/users/user-provider';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { ApiWallet } from './api-wallet';

/** So long a provider's screen may take to open; until then a second tap opens none. */
const OPENING_MS = 10_000;

/**
 * Top-ups in the screens of two card providers, which the phone's native layer shows and a browser plays. The backend books
 * the money itself. The sheet that adds credit doesn't offer them: its checkout takes cards as well.
 */
@Service()
export class CardTopUps {
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiWallet);
  private readonly native = inject(NativeBridge);
  private readonly store = inject(NativeStore);
  private readonly bus = inject(EventBus);
  private readonly opening = new Map<'stripe' | 'fondy', ReturnType<typeof setTimeout>>();

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.native.on('payment_done', () => this.done('stripe')),
      this.native.on('payment_done_fondy', () => this.done('fondy')),
      () => [...this.opening.keys()].forEach(provider => this.opened(provider)),
    );
    return () => subscriptions.end();
  }

  sendMoneyWithStripe(value: number): Promise<void> {
    return this.open('stripe', async () => {
      const { session } = await this.api.prepareAddMoneyWithStripeSession(value);
      await this.store.set('value', value);
      await this.store.set('paymentIntent', session.payment_intent);
      await this.store.set('session', session.id);
      this.native.send('open_payment_stripe');
    });
  }

  sendMoneyWithFondy(value: number): Promise<void> {
    return this.open('fondy', async () => {
      await this.store.set('email', this.user.currentUser().email);
      await this.store.set('value', value);
      this.native.send('open_payment_fondy');
    });
  }

  /** Fails, and can be tried again at once, when the payment can't be prepared. */
  private async open(provider: 'stripe' | 'fondy', prepare: () => Promise<void>): Promise<void> {
    if (this.opening.has(provider)) return;
    this.opening.set(provider, setTimeout(() => this.opening.delete(provider), OPENING_MS));
    try {
      await prepare();
    } catch (error) {
      this.opened(provider);
      throw error;
    }
  }

  private opened(provider: 'stripe' | 'fondy'): void {
    clearTimeout(this.opening.get(provider));
    this.opening.delete(provider);
  }

  private done(provider: 'stripe' | 'fondy'): void {
    this.opened(provider);
    this.bus.publish('wallet:changed');
  }
}

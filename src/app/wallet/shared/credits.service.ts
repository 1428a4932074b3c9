import { inject, Service, signal } from '@angular/core';
import type { Capture } from '@contract/replies';
import { Refusal } from '../../core/api.service';
import { EventBus } from '../../core/event-bus';
import { KeyValueStore } from '../../core/key-value-store';
import { type End, Subscriptions } from '../../core/listeners';
import { ApiWallet } from '../../core/requests/api-wallet';
import { NativeStore, type UncreditedPayment } from '../../platform/native-store';
import { TOAST_MS, Toasts } from '../../ui/toasts';

/** After these the network's return or the next start of the app tries again. */
const RETRIES_MS = [3_000, 10_000, 30_000, 120_000, 600_000];
/** Nobody looks at a loader for longer; the money may still arrive after it. */
const PATIENCE_MS = 15_000;
/** An order that nobody has paid by then never will be. */
const ORDER_MS = 3_600_000;

/**
 * Brings paid money into the wallet. A payment is kept until the backend has credited its capture, which it does once
 * however often it is told: neither a lost answer nor a closed app loses money or doubles it.
 */
@Service()
export class Credits {
  private readonly api = inject(ApiWallet);
  private readonly native = inject(NativeStore);
  private readonly storage = inject(KeyValueStore);
  private readonly bus = inject(EventBus);
  private readonly toasts = inject(Toasts);
  private readonly running = new Map<string, Promise<boolean>>();
  private changes: Promise<void> = Promise.resolve();
  private retries = 0;
  private timer?: ReturnType<typeof setTimeout>;

  /** Dollars that were paid and are not in the wallet yet. */
  readonly waiting = signal(0);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('app:internet-connected', () => void this.creditAll()),
      () => clearTimeout(this.timer),
      () => this.waiting.set(0),
    );
    void this.creditAll();
    return () => subscriptions.end();
  }

  /** The payer has agreed. Should the app be closed before the answer is here, the backend is asked for the money later. */
  async expect(value: number, orderId: string): Promise<void> {
    const payment: UncreditedPayment = {
      user: (await this.storage.get('user_id'))!, value, paymentId: orderId, providerRecord: JSON.stringify({ order: { orderID: orderId } }),
      agreedAt: Date.now(),
    };
    await this.change(payments => [...payments.filter(({ paymentId }) => paymentId !== orderId), payment]);
  }

  /** Answers whether the money is there. If not, it will be later; until then `waiting` tells of it. */
  async credit(value: number, capture: Capture, order: { orderID: string }): Promise<boolean> {
    const payment: UncreditedPayment = {
      user: (await this.storage.get('user_id'))!, value, paymentId: capture.id, providerRecord: JSON.stringify({ details: capture, order }),
    };
    await this.change(payments => [...payments.filter(({ paymentId }) => paymentId !== order.orderID), payment]);
    const isThere = await Promise.race([
      this.tell(payment),
      new Promise<false>(resolve => setTimeout(() => resolve(false), PATIENCE_MS)),
    ]);
    await this.count();
    return isThere;
  }

  /** Tries at once all that waits for this user. */
  async creditAll(): Promise<void> {
    this.retries = 0;
    await this.tryAll();
  }

  private async tryAll(): Promise<void> {
    clearTimeout(this.timer);
    this.timer = undefined;
    const payments = await this.count();
    await Promise.all(payments.map(payment => this.tell(payment)));
    if (payments.length) await this.count();
  }

  private retryLater(): void {
    if (this.timer || this.retries === RETRIES_MS.length) return;
    this.timer = setTimeout(() => void this.tryAll(), RETRIES_MS[this.retries++]);
  }

  /** Answers whether the money is there. */
  private tell(payment: UncreditedPayment): Promise<boolean> {
    const { paymentId } = payment;
    const telling = this.running.get(paymentId) ?? this.tellOnce(payment).finally(() => this.running.delete(paymentId));
    this.running.set(paymentId, telling);
    return telling;
  }

  private async tellOnce(payment: UncreditedPayment): Promise<boolean> {
    const { paymentId, value, providerRecord } = payment;
    try {
      await this.api.addToWalletPayPal(value, paymentId, providerRecord);
      await this.forget(paymentId);
      this.announce();
      return true;
    } catch (error) {
      if (payment.agreedAt && error instanceof Refusal && Date.now() - payment.agreedAt > ORDER_MS) await this.forget(paymentId);
      else this.retryLater();
      return false;
    }
  }

  private forget(id: string): Promise<void> {
    return this.change(payments => payments.filter(({ paymentId }) => paymentId !== id));
  }

  private async all(): Promise<UncreditedPayment[]> {
    return (await this.native.get('uncredited_payments')) ?? [];
  }

  /** One change after another, so that none is lost. */
  private change(change: (payments: UncreditedPayment[]) => UncreditedPayment[]): Promise<void> {
    return this.changes = this.changes.then(async () => this.native.set('uncredited_payments', change(await this.all())));
  }

  private async count(): Promise<UncreditedPayment[]> {
    const user = await this.storage.get('user_id');
    const own = (await this.all()).filter(payment => payment.user === user);
    this.waiting.set(own.reduce((sum, { value, agreedAt }) => agreedAt ? sum : sum + value, 0));
    return own;
  }

  private announce(): void {
    tellOfCredit(this.bus);
    void this.toasts.show('doladowanieWykonane', TOAST_MS.success);
  }
}

/** Every screen that shows the balance reads it again, and the sheet that adds credit closes. */
export function tellOfCredit(bus: EventBus): void {
  bus.publish('wallet:update');
  bus.publish('location:wallet:update');
  bus.publish('tip-box:wallet:update');
  bus.publish('bottom:wallet:update');
  bus.publish('app:wallet:update');
}

import { inject, Service, signal } from '@angular/core';
import type { Capture } from '@contract/replies';
import { Subject } from 'rxjs';
import { EventBus } from '../../core/events/event-bus';
import { Refusal } from '../../core/requests/api.service';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeStore, type UncreditedPayment } from '../../platform/native-store';
import { Network } from '../../platform/network';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ApiWallet } from './api-wallet';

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
  private readonly network = inject(Network);
  private readonly running = new Map<string, Promise<boolean | null>>();
  private changes: Promise<void> = Promise.resolve();
  private retries = 0;
  private timer?: ReturnType<typeof setTimeout>;

  /** Dollars that were paid and are not in the wallet yet. */
  readonly waiting = signal(0);
  /** Dollars that may have been paid. */
  readonly unanswered = signal(0);
  /** A payment is in the wallet. */
  readonly arrived$ = new Subject<void>();

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.network.onConnect(() => void this.creditAll()),
      () => clearTimeout(this.timer),
      () => this.show([]),
    );
    void this.creditAll();
    return () => subscriptions.end();
  }

  /** The payer has agreed. Should the app be closed before the answer is here, the backend is asked for the money later. */
  async expect(value: number, orderId: string): Promise<UncreditedPayment> {
    const payment: UncreditedPayment = {
      user: (await this.storage.get('user_id'))!, value, paymentId: orderId, providerRecord: JSON.stringify({ order: { orderID: orderId } }),
      agreedAt: Date.now(),
    };
    await this.change(payments => [...payments.filter(({ paymentId }) => paymentId !== orderId), payment]);
    return payment;
  }

  /**
   * The provider's answer to an expected payment got lost, or was a no. Answers whether the money is there; null when
   * nobody knows: then it is waited for.
   */
  async ask(payment: UncreditedPayment): Promise<boolean | null> {
    const isThere = await this.patiently(payment);
    if (isThere === null) await this.mark(payment, true);
    return isThere;
  }

  /** Answers whether the money is there. If not, it will be later; until then `waiting` tells of it. */
  async credit(value: number, capture: Capture, order: { orderID: string }): Promise<boolean> {
    const payment: UncreditedPayment = {
      user: (await this.storage.get('user_id'))!, value, paymentId: capture.id, providerRecord: JSON.stringify({ details: capture, order }),
    };
    await this.change(payments => [...payments.filter(({ paymentId }) => paymentId !== order.orderID), payment]);
    const isThere = await this.patiently(payment);
    await this.count();
    return !!isThere;
  }

  private patiently(payment: UncreditedPayment): Promise<boolean | null> {
    this.retrySoon();
    return Promise.race([this.tell(payment), new Promise<null>(resolve => setTimeout(() => resolve(null), PATIENCE_MS))]);
  }

  /** Tries at once all that waits for this user. */
  async creditAll(): Promise<void> {
    this.retrySoon();
    await this.tryAll();
  }

  private async tryAll(): Promise<void> {
    this.timer = undefined;
    const payments = await this.count();
    await Promise.all(payments.map(payment => this.tell(payment)));
  }

  /** An earlier payment may have used up the retries, or have made them rare. */
  private retrySoon(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.retries = 0;
  }

  private retryLater(): void {
    if (this.timer || this.retries === RETRIES_MS.length) return;
    this.timer = setTimeout(() => void this.tryAll(), RETRIES_MS[this.retries++]);
  }

  /** Answers whether the money is there; null without an answer. */
  private tell(payment: UncreditedPayment): Promise<boolean | null> {
    const { paymentId } = payment;
    const telling = this.running.get(paymentId) ?? this.tellOnce(payment).finally(() => this.running.delete(paymentId));
    this.running.set(paymentId, telling);
    return telling;
  }

  private async tellOnce(payment: UncreditedPayment): Promise<boolean | null> {
    const { paymentId, value, providerRecord } = payment;
    try {
      await this.api.addToWalletPayPal(value, paymentId, providerRecord);
      await this.forget(paymentId);
      this.bus.publish('wallet:update');
      this.arrived$.next();
      void this.toasts.show('doladowanieWykonane', TOAST_MS.success);
      return true;
    } catch (error) {
      const isRefused = error instanceof Refusal;
      if (isRefused && payment.isUnanswered) {
        await this.mark(payment, false);
        void this.toasts.show('doladowanieNiewykonane');
      }
      if (isRefused && payment.agreedAt && Date.now() - payment.agreedAt > ORDER_MS) await this.forget(paymentId);
      else this.retryLater();
      return isRefused ? false : null;
    }
  }

  private async forget(id: string): Promise<void> {
    await this.change(payments => payments.filter(({ paymentId }) => paymentId !== id));
    await this.count();
  }

  private async mark({ paymentId }: UncreditedPayment, isUnanswered: boolean): Promise<void> {
    await this.change(payments => payments.map(payment => payment.paymentId === paymentId ? { ...payment, isUnanswered } : payment));
    await this.count();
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
    this.show(own);
    return own;
  }

  private show(payments: UncreditedPayment[]): void {
    const sum = (some: UncreditedPayment[]) => some.reduce((all, { value }) => all + value, 0);
    this.waiting.set(sum(payments.filter(({ agreedAt }) => !agreedAt)));
    this.unanswered.set(sum(payments.filter(({ isUnanswered }) => isUnanswered)));
  }
}

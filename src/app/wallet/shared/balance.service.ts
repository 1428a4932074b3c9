import { inject, Service, signal } from '@angular/core';
import type { WalletRecord } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { ApiWallet } from './api-wallet';

/** Whole cents. */
interface Money {
  main: number;
  /** Given as a present: it pays for connections, and for `promoDays` more days. */
  promo: number;
  total: number;
  promoDays: number;
}

/** The own money as every screen shows it. It reads itself again whenever money has moved; a screen that opens asks for it, too. */
@Service()
export class Balance {
  private readonly api = inject(ApiWallet);
  private run = 0;
  /** Null while it isn't known. */
  readonly cents = signal<Money | null>(null);
  readonly hasFailed = signal(false);

  constructor() {
    const bus = inject(EventBus);
    bus.subscribe('wallet:update', () => void this.refresh());
    bus.subscribe('app:session-ended', () => {
      this.run++;
      this.cents.set(null);
    });
  }

  async refresh(): Promise<void> {
    await this.read().catch(() => undefined);
  }

  /** For a decision that must not rest on an earlier reading. Fails when nobody answers. */
  async read(): Promise<Money> {
    const run = ++this.run;
    this.hasFailed.set(false);
    try {
      const { wallet, days } = await this.api.getWallet();
      const money = inCents(wallet, days);
      if (run === this.run) this.cents.set(money);
      return money;
    } catch (error) {
      if (run === this.run) {
        this.cents.set(null);
        this.hasFailed.set(true);
      }
      throw error;
    }
  }
}

function inCents({ value, value_promo }: WalletRecord, promoDays: number): Money {
  const [main, promo] = [cents(value), cents(value_promo)];
  return { main, promo, total: main + promo, promoDays };
}

const cents = (dollars: number | null): number => Math.round(Number(dollars) * 100);

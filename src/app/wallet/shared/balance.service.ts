import { inject, Service, signal } from '@angular/core';
import type { WalletSummary } from '@contract/replies';
import { inCents } from '@contract/words';
import { EventBus } from '../../core/events/event-bus';
import { ApiWallet } from './api-wallet';

/** Whole cents. */
interface Money {
  main: number;
  /** Given as a present: it pays for connections, and for `promoDays` more days. */
  promo: number;
  total: number;
  promoDays: number;
  /** Some of it is the bonus for newcomers. */
  hasBonus: boolean;
  /** Earned by people who named this user as the one who invited them, and how many these are. */
  affiliate: number;
  affiliates: number;
}

/** The own money as every screen shows it. It reads itself again whenever money has moved; a screen that opens asks for it, too. */
@Service()
export class Balance {
  private readonly api = inject(ApiWallet);
  private run = 0;
  /** As it was last read; null before that. */
  readonly cents = signal<Money | null>(null);
  /** Of the latest reading. */
  readonly hasFailed = signal(false);

  constructor() {
    const bus = inject(EventBus);
    bus.subscribe('wallet:changed', () => void this.refresh());
    bus.subscribe('session:ended', () => {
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
      const money = moneyOf(await this.api.getWallet());
      if (run === this.run) this.cents.set(money);
      return money;
    } catch (error) {
      if (run === this.run) this.hasFailed.set(true);
      throw error;
    }
  }
}

function moneyOf({ wallet: { value, value_promo }, days, show_bonus_5, affiliate_cash, affiliate_counter }: WalletSummary): Money {
  const [main, promo] = [inCents(value), inCents(value_promo)];
  return {
    main, promo, total: main + promo, promoDays: days,
    hasBonus: show_bonus_5, affiliate: inCents(affiliate_cash), affiliates: affiliate_counter ?? 0,
  };
}

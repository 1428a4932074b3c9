// The money of the town. Every movement is a record, a balance is the sum of a user's movements.
import type { WalletRecord } from '../../contract/records.ts';
import { refusal } from '../server/answers.ts';
import { ofTown } from '../server/backend.ts';
import { DAY_MS } from '../server/time.ts';
import { pastCalls } from '../town/past.ts';

export type MovementKind =
  | 'top-up' | 'bonus' | 'promo-code' | 'affiliate'
  | 'payment-video' | 'payment-location' | 'tip' | 'gift' | 'verification' | 'payout' | 'correction';

export interface Movement {
  id: number;
  /** Null: money that comes from outside. */
  from: number | null;
  /** Null: money that leaves the town. */
  to: number | null;
  cents: number;
  kind: MovementKind;
  /** So many of the cents are promotional money. */
  promo: number;
  /** ms */
  at: number;
  /** The connection that was paid for or tipped. */
  transaction?: number;
}

/** Whole cents. Promotional money is spent before it runs out, so first. */
export interface Balance {
  main: number;
  promo: number;
  spendable: number;
}

const PROMO_DAYS = 30;

/** Only whoever works for promotional money gets real money; given away, it stays what it is. */
const promoReceived = ({ kind, promo }: Movement): number => kind === 'payment-video' || kind === 'payment-location' ? 0 : promo;

/** Whole cents of an amount of dollars as it was sent; null unless it is above 0 and has no parts of a cent. */
export function toCents(dollars: unknown): number | null {
  const value = typeof dollars === 'string' && /^\d+(\.\d+)?$/.test(dollars) ? Number(dollars) : dollars;
  if (typeof value !== 'number' || !(value > 0) || value > 1_000_000) return null;
  const cents = Math.round(value * 100);
  return Math.abs(value * 100 - cents) < 1e-6 && cents > 0 ? cents : null;
}

export const toDollars = (cents: number): number => cents / 100;

const notEnough = () => refusal('There is not enough money in your wallet.', 'money');

export class Ledger {
  private readonly movements: Movement[] = [];
  /** Cents that a running connection keeps for itself. */
  held: (userId: number) => number = () => 0;

  balance(userId: number): Balance {
    let main = 0;
    let promo = 0;
    for (const movement of this.movements) {
      if (movement.to === userId) {
        const granted = promoReceived(movement);
        promo += granted;
        main += movement.cents - granted;
      }
      if (movement.from === userId) {
        promo -= movement.promo;
        main -= movement.cents - movement.promo;
      }
    }
    return { main, promo, spendable: main + promo };
  }

  wallet(userId: number): WalletRecord {
    const { main, promo } = this.balance(userId);
    return { value: toDollars(main), value_promo: toDollars(promo) };
  }

  /** Newest first. */
  of(userId: number): Movement[] {
    return this.movements.filter(movement => movement.from === userId || movement.to === userId).sort((a, b) => b.at - a.at || b.id - a.id);
  }

  /** Money from outside: a top-up, a bonus. */
  credit(to: number, cents: number, kind: MovementKind, more: { promo?: boolean; at?: number } = {}): Movement {
    return this.record({ from: null, to, cents, kind, promo: more.promo ? cents : 0 }, more.at);
  }

  /** From one user to another, or out of the town when `to` is null. Pays all of it or throws a refusal. */
  pay(from: number, to: number | null, cents: number, kind: MovementKind, more: { transaction?: number; at?: number } = {}): Movement {
    const balance = this.balance(from);
    // Promotional money buys things in the town; it is never paid out and pays for no verification.
    const usable = Math.min(to === null ? balance.main : balance.spendable, balance.spendable - this.held(from));
    if (from === to || cents > usable) throw notEnough();
    const promo = to === null ? 0 : Math.min(cents, balance.promo);
    return this.record({ from, to, cents, kind, promo, transaction: more.transaction }, more.at);
  }

  /** Corrects a balance to these cents. */
  set(userId: number, main: number, promo: number): void {
    const now = this.balance(userId);
    if (main > now.main) this.credit(userId, main - now.main, 'correction');
    if (main < now.main) this.record({ from: userId, to: null, cents: now.main - main, kind: 'correction', promo: 0 });
    if (promo > now.promo) this.credit(userId, promo - now.promo, 'correction', { promo: true });
    if (promo < now.promo) this.record({ from: userId, to: null, cents: now.promo - promo, kind: 'correction', promo: now.promo - promo });
  }

  /** Days until the promotional money runs out. */
  promoDays(userId: number): number {
    const granted = this.movements.findLast(movement => movement.to === userId && promoReceived(movement) > 0);
    if (!granted || !this.balance(userId).promo) return 0;
    return Math.max(1, PROMO_DAYS - Math.floor((Date.now() - granted.at) / DAY_MS));
  }

  /** What the referral code of a user has earned, in cents. */
  affiliateCents(userId: number): number {
    return this.movements.filter(movement => movement.kind === 'affiliate' && movement.to === userId)
      .reduce((sum, movement) => sum + movement.cents, 0);
  }

  private record(movement: Omit<Movement, 'id' | 'at'>, at = Date.now()): Movement {
    if (!Number.isSafeInteger(movement.cents) || movement.cents <= 0) throw new Error(`Not an amount of cents: ${movement.cents}`);
    const recorded = { ...movement, id: this.movements.length + 1, at };
    this.movements.push(recorded);
    return recorded;
  }
}

export const ledger = ofTown(town => {
  const book = new Ledger();
  const add = (nick: string, cents: number, days: number, kind: MovementKind, promo = false): void => {
    const person = town.byNick(nick);
    if (person) book.credit(person.id, cents, kind, { promo, at: Date.now() - days * DAY_MS });
  };
  add('ola', 2000, 6, 'top-up');
  add('zoe', 3000, 113, 'top-up');
  add('zoe', 3600, 48, 'top-up');
  add('zoe', 1000, 9, 'top-up');
  add('ida', 500, 4, 'bonus', true);
  for (const { client, drovante, cents, tip, type, at } of pastCalls(town)) {
    book.pay(client.id, drovante.id, cents, type, { at });
    if (tip) book.pay(client.id, drovante.id, tip, 'tip', { at });
  }
  add('zoe', 20, 2, 'promo-code', true);
  const bartek = town.byNick('bartek');
  if (bartek && book.balance(bartek.id).main > 5000) book.pay(bartek.id, null, 5000, 'payout', { at: Date.now() - 35 * DAY_MS });
  return book;
});

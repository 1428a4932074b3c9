// What happened before the town starts, so that wallets and histories have something to tell.
import type { PaidConnection } from './paid-connections.ts';
import type { Person, Town } from './town.ts';

export const DAY_MS = 24 * 60 * 60 * 1000;

type PastCall = Omit<PaidConnection, 'id' | 'client' | 'drovante' | 'videoDeletedBy'> & { client: Person; drovante: Person };

/** Zoe's calls to Bartek. She pays them from the $10.00 of her top-up, which leaves her $0.80. */
export function pastCalls(town: Town): PastCall[] {
  const [client, drovante] = [town.byNick('zoe'), town.byNick('bartek')];
  if (!client || !drovante) return [];
  const call = { type: 'payment-video', client, drovante, hourlyPrice: 36, promoCoins: null } as const;
  return [
    { ...call, at: Date.now() - 8 * DAY_MS, cents: 480, seconds: 540, tip: 100, stars: 6, video: 'call-bartek-zoe-1.webm' },
    { ...call, at: Date.now() - 3 * DAY_MS, cents: 340, seconds: 400, tip: null, stars: 5, video: 'call-bartek-zoe-2.webm' },
  ];
}

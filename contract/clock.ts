import type { CallTimer } from './events.ts';
import { priceInCents } from './words.ts';

const two = (value: number): string => String(value).padStart(2, '0');

/** The paid time and what it costs so far, as both sides show it. */
export function timerAt(paidSeconds: number, hourlyPrice: number): CallTimer {
  const [hours, minutes, seconds] = [Math.floor(paidSeconds / 3600), Math.floor(paidSeconds / 60) % 60, paidSeconds % 60];
  const price = (after: number): string => (priceInCents(after, hourlyPrice) / 100).toFixed(2);
  return {
    seconds, minutes, hours, interval: null,
    human: [...(hours ? [hours] : []), minutes, seconds].map(two).join(':'),
    price: price(paidSeconds),
    nextPrice: price(paidSeconds + 1),
  };
}

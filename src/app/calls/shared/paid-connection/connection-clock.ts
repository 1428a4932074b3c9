import type { CallTimer } from '@contract/events';
import { priceInCents } from '@contract/words';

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

/** Calls back every second with the seconds that have passed, also when some of them were missed. */
export function everySecond(tick: (passed: number) => void): () => void {
  const begin = performance.now();
  const timer = setInterval(() => tick(Math.round((performance.now() - begin) / 1000)), 1000);
  return () => clearInterval(timer);
}

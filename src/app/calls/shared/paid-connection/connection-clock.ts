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

/** The seconds since now, also those in which the device slept: other clocks of a browser stand still then. */
function stopwatch(): () => number {
  const begin = Date.now();
  return () => Math.round((Date.now() - begin) / 1000);
}

/** Calls back every second with the seconds that have passed, also when some of them were missed. */
export function everySecond(tick: (passed: number) => void): () => void {
  const passed = stopwatch();
  const timer = setInterval(() => tick(passed()), 1000);
  return () => clearInterval(timer);
}

/** The same for what has to go on while nobody looks: browsers let the timers of a hidden page rest, but not a worker's. */
export function everySecondUnseen(tick: (passed: number) => void): () => void {
  const passed = stopwatch();
  const worker = new Worker(new URL('./worker_timer', import.meta.url), { type: 'module' });
  worker.onmessage = () => tick(passed());
  worker.postMessage('timer-start');
  return () => {
    worker.onmessage = null;
    worker.terminate();
  };
}

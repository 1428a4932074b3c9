// What happened before the town starts, so that wallets and histories have something to tell.
import type { PaidConnection } from '../connections/paid-connections.ts';
import { DAY_MS, MINUTE_MS } from '../server/time.ts';
import type { Person, Town } from './town.ts';

type PastCall = Omit<PaidConnection, 'id' | 'client' | 'drovante' | 'promoCoins' | 'videoDeletedBy'> & { client: Person; drovante: Person };

/** Zoe's calls to Bartek, with a month or two between them in which he earned nothing. Her top-ups pay for them and leave her $0.80. */
export function pastCalls(town: Town): PastCall[] {
  const [client, drovante] = [town.byNick('zoe'), town.byNick('bartek')];
  if (!client || !drovante) return [];
  const call = { type: 'payment-video', client, drovante, hourlyPrice: 36 } as const;
  return [
    { ...call, at: Date.now() - 112 * DAY_MS, cents: 2400, seconds: 2460, tip: 200, stars: 6, video: null },
    { ...call, at: Date.now() - 47 * DAY_MS, cents: 3000, seconds: 3060, tip: null, stars: 5, video: null },
    { ...call, at: Date.now() - 40 * DAY_MS, cents: 900, seconds: 960, tip: 100, stars: 6, video: null },
    { ...call, at: Date.now() - 8 * DAY_MS, cents: 480, seconds: 540, tip: 100, stars: 6, video: 'call-bartek-zoe-1.webm' },
    { ...call, at: Date.now() - 3 * DAY_MS, cents: 340, seconds: 400, tip: null, stars: 5, video: 'call-bartek-zoe-2.webm' },
  ];
}

/** Zoe and Bartek after their last call. */
export function pastMessages(town: Town): { from: Person; to: Person; content: string; at: number; isRead: boolean }[] {
  const [zoe, bartek] = [town.byNick('zoe'), town.byNick('bartek')];
  if (!zoe || !bartek) return [];
  const talk: [Person, string][] = [
    [zoe, 'That walk was lovely, thank you!'],
    [bartek, 'Thank you for the company. The river is even better at sunset.'],
    [zoe, 'Could we do the milk bar next time? I want to see the pierogi being made.'],
    [bartek, 'Sure. They open at nine, before the queue.'],
    [zoe, 'Nine in Warsaw is eight in London… I will set an alarm.'],
    [bartek, 'I will save you a table, so to speak.'],
  ];
  return talk.map(([from, content], index) => ({
    from, to: from === zoe ? bartek : zoe, content, at: Date.now() - 2.9 * DAY_MS + index * 4 * MINUTE_MS, isRead: index < talk.length - 1,
  }));
}

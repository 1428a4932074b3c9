import { type Backend, ofTown } from '../server/backend.ts';
import { ledger, type Movement, toCents } from './ledger.ts';

type Place = 'chat' | 'connection';

const told = ofTown((): Record<Place, Set<Movement>> => ({ chat: new Set(), connection: new Set() }));

/**
 * The gift of so many dollars that one has made the other since then, in ms. Whoever says that money was sent really has to have
 * sent it, and says so once in each place.
 */
export function tellOfGift({ town }: Backend, place: Place, from: number, to: number, dollars: unknown, since = 0): Movement | undefined {
  const gift = ledger(town).of(from).find(movement => movement.kind === 'gift' && movement.to === to && movement.cents === toCents(dollars)
    && movement.at >= since && !told(town)[place].has(movement));
  if (gift) told(town)[place].add(gift);
  return gift;
}

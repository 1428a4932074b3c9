import type { Backend } from '../server/backend.ts';
import { ledger, type Movement, toCents } from './ledger.ts';

/** The gifts of so many dollars that one has made the other. Whoever says that money was sent really has to have sent it. */
export const giftsOf = ({ town }: Backend, from: number, to: number, dollars: unknown): Movement[] =>
  ledger(town).of(from).filter(movement => movement.kind === 'gift' && movement.to === to && movement.cents === toCents(dollars));

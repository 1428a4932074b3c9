// Finished video calls and in-person jobs: what they cost, how they were tipped and rated.
import { clock } from '../../contract/clock.ts';
import type { TransactionRecord } from '../../contract/records.ts';
import { summaryOf } from '../server/answers.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { pastCalls } from '../town/past.ts';
import { shareEarnings } from '../wallet/invitations.ts';
import { ledger, toDollars } from '../wallet/ledger.ts';

export interface PaidConnection {
  id: number;
  type: 'payment-video' | 'payment-location';
  /** Who asked for it and pays. */
  client: number;
  drovante: number;
  cents: number;
  /** Dollars an hour. */
  hourlyPrice: number;
  /** How long it took, free time included. */
  seconds: number;
  /** ms */
  at: number;
  tip: number | null;
  /** 1 to 6, given by the client. */
  stars: number | null;
  /** For the Drovante: one for each minute that has begun. */
  promoCoins: number | null;
  /** File name of the recording. */
  video: string | null;
  /** The recording is gone from the collections of these users. */
  videoDeletedBy: Set<number>;
}

type Finished = Pick<PaidConnection, 'type' | 'client' | 'drovante' | 'cents' | 'hourlyPrice' | 'seconds'> & Partial<PaidConnection>;

/** Ids of movements in the ledger stay below, so that one list can hold both. */
const FIRST_ID = 1_000_001;

export class PaidConnections {
  readonly list: PaidConnection[] = [];

  add(finished: Finished): PaidConnection {
    const connection: PaidConnection = {
      id: FIRST_ID + this.list.length, at: Date.now(), tip: null, stars: null, video: null, videoDeletedBy: new Set(),
      promoCoins: finished.cents ? Math.ceil(finished.seconds / 60) : null, ...finished,
    };
    this.list.push(connection);
    return connection;
  }

  find(id: unknown): PaidConnection | undefined {
    return this.list.find(connection => connection.id === Number(id));
  }

  /** Newest first. */
  of(userId: number): PaidConnection[] {
    return this.list.filter(({ client, drovante }) => client === userId || drovante === userId).sort((a, b) => b.at - a.at);
  }

  rating(userId: number): { value: number; counter: number; stars6: number } {
    const stars = this.list.filter(({ drovante }) => drovante === userId).flatMap(connection => connection.stars ?? []);
    return {
      value: stars.length ? stars.reduce((sum, each) => sum + each, 0) / stars.length : 0,
      counter: stars.length,
      stars6: stars.filter(each => each === 6).length,
    };
  }
}

export const paidConnections = ofTown(town => {
  const known = new PaidConnections();
  for (const { client, drovante, ...call } of pastCalls(town)) known.add({ ...call, client: client.id, drovante: drovante.id });
  return known;
});

/** Takes the money for a finished connection, at most what the client has, and keeps the record of it. */
export function book(backend: Backend, finished: Finished): PaidConnection {
  const money = ledger(backend.town);
  const connection = paidConnections(backend.town).add({
    ...finished, cents: Math.min(finished.cents, money.balance(finished.client).spendable),
  });
  if (connection.cents) money.pay(connection.client, connection.drovante, connection.cents, connection.type, { transaction: connection.id, at: connection.at });
  shareEarnings(backend, connection.drovante);
  return connection;
}

export function transactionRecord(backend: Backend, connection: PaidConnection): TransactionRecord {
  return {
    id: connection.id,
    value: toDollars(connection.cents),
    connection_time: clock(connection.seconds),
    tip: connection.tip && toDollars(connection.tip),
    rating: connection.stars ? { value: connection.stars } : null,
    sender: summaryOf(backend, connection.client),
    user: summaryOf(backend, connection.drovante),
    promo_coin: connection.promoCoins,
  };
}

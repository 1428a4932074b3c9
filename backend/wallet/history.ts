// The history of a wallet: paid connections with their tips, and all other money that moved.
import type { WalletEntry } from '../../contract/records.ts';
import { type PaidConnection, paidConnections, transactionRecord } from '../connections/paid-connections.ts';
import { summaryOf } from '../server/answers.ts';
import type { Backend } from '../server/backend.ts';
import { ago, DAY_MS } from '../server/time.ts';
import type { Person } from '../town/town.ts';
import { ledger, type Movement, toDollars } from './ledger.ts';

/** So long a payout is on its way. */
const PAYOUT_MS = 2 * DAY_MS;

/** A line that is written when somebody reads it. */
export interface Line {
  /** ms */
  at: number;
  /**
   * The time is known without building the entry, so a caller can filter lines first and write
   * only those it sends. What depends on the clock, such as a payout's status, is as of that call.
   */
  entry(): WalletEntry;
}

/**
 * These movements already show in the line of their connection; listed again, a paid call would
 * stand in the history twice.
 */
const isOfConnection = ({ kind }: Movement): boolean => kind === 'payment-video' || kind === 'payment-location' || kind === 'tip';

/** Newest first. */
export function historyOf(backend: Backend, me: Person): Line[] {
  const { town } = backend;
  // Two sources are merged here, so they need sorting together. The list of months relies on the
  // oldest line being last.
  return [
    ...paidConnections(town).of(me.id).map(connection => ({ at: connection.at, entry: () => connectionEntry(backend, connection) })),
    ...ledger(town).of(me.id).filter(movement => !isOfConnection(movement))
      .map(movement => ({ at: movement.at, entry: () => movementEntry(backend, me, movement) })),
  ].sort((a, b) => b.at - a.at);
}

const connectionEntry = (backend: Backend, connection: PaidConnection): WalletEntry => ({
  ...transactionRecord(backend, connection),
  is_from_transaction: 1,
  connection_type: connection.type,
  provision_value: 0,
  tip_provision_value: 0,
  ago: ago(connection.at),
});

function movementEntry(backend: Backend, me: Person, { id, kind, from, to, cents, at }: Movement): WalletEntry {
  const isGift = kind === 'gift';
  const leaves = from === me.id;
  const dollars = toDollars(cents);
  // Where money comes from outside or leaves the town, the missing side is filled with the reader.
  const [sender, user] = [summaryOf(backend, from ?? me.id), summaryOf(backend, to ?? me.id)];
  // The sign depends on who reads. A gift of 111 cents is -1.11 with is_send_cash 1 for the giver
  // and 1.11 with is_receive_cash 1 for the receiver, while original_value is 1.11 for both. A
  // payout turns from ordered to completed by its age alone; no movement records that.
  return {
    id,
    value: leaves ? -dollars : dollars,
    connection_time: '00:00:00',
    tip: null,
    rating: null,
    promo_coin: null,
    sender,
    user,
    ...(isGift && { cash_sender: sender, cash_receiver: user }),
    is_from_transaction: 0,
    is_send_cash: isGift && leaves ? 1 : 0,
    is_receive_cash: isGift && !leaves ? 1 : 0,
    is_from_verification: kind === 'verification',
    is_from_bonus5_dollar: kind === 'bonus',
    connection_type: null,
    payout_status: kind !== 'payout' ? null : Date.now() - at < PAYOUT_MS ? 'ordered' : 'completed',
    original_value: dollars,
    paypal_provision: 0,
    provision_value: 0,
    tip_provision_value: 0,
    ago: ago(at),
  };
}

// Price offers that were accepted in a chat: each starts one connection, at the price that was agreed.
import type { OfferKind } from '../../contract/records.ts';
import { type Backend, ofTown } from '../server/backend.ts';

export interface Agreement {
  client: number;
  drovante: number;
  kind: OfferKind;
  /** Dollars an hour. */
  price: number;
}

/** The client's app starts the connection by itself. */
const VALID_MS = 60_000;

const agreements = ofTown(() => new Map<string, Agreement & { until: number }>());
const key = ({ client, drovante, kind }: Omit<Agreement, 'price'>): string => `${client} ${drovante} ${kind}`;

/** The offer has been accepted: one device of the client starts the connection. `uuid` is the Drovante's device. */
export function startAgreed(backend: Backend, agreement: Agreement, uuid: string): void {
  const { client, drovante, kind, price } = agreement;
  agreements(backend.town).set(key(agreement), { ...agreement, until: Date.now() + VALID_MS });
  backend.hub.toOneDevice(client, 'request-connection-drovante-client-from-make-deal', {
    drovantion_price: price, drovantion_type: kind, person_caller: client, person_drovante: drovante, uuid, source: 'make-deal',
    drovo_status: backend.town.people.get(drovante)?.status,
  });
}

/** An agreement is used up by the connection that it starts. */
export function takeAgreement({ town }: Backend, wanted: Omit<Agreement, 'price'>): Agreement | undefined {
  const agreement = agreements(town).get(key(wanted));
  agreements(town).delete(key(wanted));
  return agreement && agreement.until > Date.now() ? agreement : undefined;
}

// Price offers that were accepted in a chat: each starts one connection, at the price that was agreed.
import type { AcceptedOffer } from '../../contract/events.ts';
import type { OfferKind } from '../../contract/records.ts';
import { type Backend, ofTown, Refused } from '../server/backend.ts';
import { MINUTE_MS } from '../server/time.ts';
import { device } from './connections.ts';

export interface Agreement {
  client: number;
  drovante: number;
  kind: OfferKind;
  /** Dollars an hour. */
  price: number;
  /** Id of the client's device from which the offer was made. */
  madeOn?: string;
}

interface Kept extends Agreement {
  /** Id of the Drovante's device that accepted: there, a job opens. */
  uuid?: string;
  /** ms */
  until: number;
  /** Id of the client's device that was told. */
  startsOn?: string | undefined;
}

const EVENT = 'request-connection-drovante-client-from-make-deal';

/** The client's app starts the connection by itself. */
const VALID_MS = MINUTE_MS;

/** By client: nobody starts two at once. */
const agreements = ofTown(() => new Map<number, Kept>());

const openOf = ({ town }: Backend, client: number): Kept | undefined => {
  const agreement = agreements(town).get(client);
  return agreement && agreement.until > Date.now() ? agreement : undefined;
};

/** They have agreed with somebody, and the connection has not begun yet. */
export const isAboutToStart = (backend: Backend, client: number): boolean => !!openOf(backend, client);

/** The Drovante has agreed with somebody else, who is about to start the connection. */
export const isPromised = ({ town }: Backend, drovante: number, client: number): boolean =>
  [...agreements(town).values()].some(kept => kept.drovante === drovante && kept.client !== client && kept.until > Date.now());

/** The offer has been accepted, and the Drovante's device is about to have the client's start the connection. */
export function agree({ town }: Backend, agreement: Agreement): void {
  agreements(town).set(agreement.client, { ...agreement, until: Date.now() + VALID_MS });
}

/** One device of the client starts it, if possible that from which the offer was made. `uuid` is the Drovante's device. */
export function startAgreed(backend: Backend, agreement: Agreement, uuid: string): void {
  const { client, madeOn } = agreement;
  const kept: Kept = { ...agreement, uuid, until: Date.now() + VALID_MS, startsOn: backend.hub.deviceOf(client, madeOn) };
  agreements(backend.town).set(client, kept);
  backend.hub.toOneDevice(client, EVENT, requestOf(backend, kept), madeOn);
}

function requestOf({ town }: Backend, { client, drovante, kind, price, uuid = '' }: Kept): AcceptedOffer {
  return {
    drovantion_price: price, drovantion_type: kind, person_caller: client, person_drovante: drovante, uuid, source: 'make-deal',
    drovo_status: town.people.get(drovante)?.status,
  };
}

/** The client has changed their mind. */
export function dropAgreement(backend: Backend, client: number, drovante: number): void {
  if (openOf(backend, client)?.drovante === drovante) agreements(backend.town).delete(client);
}

/** An agreement is used up by the connection that it starts. */
export function takeAgreement(backend: Backend, wanted: Omit<Agreement, 'price' | 'madeOn'>): Kept | undefined {
  const agreement = openOf(backend, wanted.client);
  if (agreement?.drovante !== wanted.drovante || agreement.kind !== wanted.kind) return undefined;
  agreements(backend.town).delete(wanted.client);
  return agreement;
}

export function agreedConnections(backend: Backend): void {
  backend.hub.on(EVENT, ({ me }, { person_caller, uuid }) => {
    const agreement = openOf(backend, Number(person_caller));
    if (agreement?.drovante !== me.id) throw new Refused({ status: 'error' });
    startAgreed(backend, agreement, device(uuid));
  });
  // The device had lost its connection when it was told.
  backend.hub.whenListening(({ me, socket }) => {
    const agreement = openOf(backend, me.id);
    if (agreement?.startsOn && agreement.startsOn === socket.data.uuid && backend.additions.knows(`${EVENT} again`)) {
      socket.emit(EVENT, requestOf(backend, agreement));
    }
  });
}

// Video calls from the moment they ring until they are settled. Who is in one is taken, for everybody and without being asked.
import type { PendingConnection } from '../../contract/records.ts';
import { type ConnectionType, LEAST_CONNECTION_CENTS, priceInCents } from '../../contract/words.ts';
import { type Backend, ofTown } from '../backend.ts';
import { ledger } from '../ledger.ts';
import type { Person } from '../town.ts';

export interface Call {
  /** Who called and pays. */
  readonly client: number;
  readonly drovante: number;
  /** Dollars, as they were when the call was placed. */
  readonly hourlyPrice: number;
  /** ms */
  readonly placedAt: number;
  accepted: boolean;
  /** Id of the socket of the Drovante's device that said yes. */
  answeredBy: string | null;
  /** The client's call page has opened. */
  clientOnline: boolean;
  /** Both pages are open: the free time runs. In ms. */
  readyAt: number | null;
  /** Of the Drovante's clock, as far as it can be true. */
  paidSeconds: number;
  /** By user: when their device last gave a sign of life, in ms. */
  readonly heard: Map<number, number>;
  /** Name of the recording. */
  video: string | null;
}

/** A caller's screen gives up earlier. */
const MARK_MS = 60_000;

interface Mark { caller: number; type: ConnectionType; until: number; rings: boolean }

export class Calls {
  private readonly running = new Set<Call>();
  private readonly marks = new Map<number, Mark>();

  place(client: number, drovante: number, hourlyPrice: number): Call {
    const now = Date.now();
    const call: Call = {
      client, drovante, hourlyPrice, placedAt: now, accepted: false, answeredBy: null, clientOnline: false, readyAt: null, paidSeconds: 0,
      heard: new Map([[client, now], [drovante, now]]), video: null,
    };
    this.running.add(call);
    return call;
  }

  /** Answers false when it had ended before. */
  end(call: Call): boolean {
    this.unmark(call.client, call.drovante);
    return this.running.delete(call);
  }

  has(call: Call): boolean {
    return this.running.has(call);
  }

  /** Nobody is in two. */
  of(userId: number): Call | undefined {
    return [...this.running].find(({ client, drovante }) => client === userId || drovante === userId);
  }

  accepted(userId: number): Call | undefined {
    const call = this.of(userId);
    return call?.accepted ? call : undefined;
  }

  /** Somebody has the waiting screen before them and is about to call. Jobs ring as soon as they are asked for. */
  mark(caller: number, called: number, type: ConnectionType = 'video'): void {
    // Nobody waits for two.
    for (const [id, mark] of this.marks) if (mark.caller === caller) this.marks.delete(id);
    this.marks.set(called, { caller, type, until: Date.now() + MARK_MS, rings: type === 'location' });
  }

  markOn(called: number): Mark | undefined {
    const mark = this.marks.get(called);
    return mark && mark.until > Date.now() ? mark : undefined;
  }

  /** Whichever of the two is calling the other. */
  unmark(a: number, b: number): void {
    if (this.marks.get(a)?.caller === b) this.marks.delete(a);
    if (this.marks.get(b)?.caller === a) this.marks.delete(b);
  }

  /** What rings at this user right now. */
  ringingAt(userId: number): { type: ConnectionType; caller: number } | undefined {
    const call = this.of(userId);
    if (call) return call.drovante === userId && !call.accepted ? { type: 'video', caller: call.client } : undefined;
    const mark = this.markOn(userId);
    return mark?.rings ? mark : undefined;
  }
}

export const calls = ofTown(town => {
  const known = new Calls();
  // What a running call costs cannot be spent on something else meanwhile.
  ledger(town).held = userId => {
    const call = known.accepted(userId);
    if (call?.client !== userId) return 0;
    return call.paidSeconds ? costInCents(call, 1) : LEAST_CONNECTION_CENTS;
  };
  return known;
});

/** So far, or `more` seconds later. */
export const costInCents = ({ paidSeconds, hourlyPrice }: Call, more = 0): number => priceInCents(paidSeconds + more, hourlyPrice);

export const otherOf = (call: Call, userId: number): number => call.client === userId ? call.drovante : call.client;

/** As the own account names it. */
export function pendingConnection({ town, people }: Backend, me: Person): PendingConnection | null {
  const ringing = calls(town).ringingAt(me.id);
  const caller = ringing && town.people.get(ringing.caller);
  return ringing && caller ? { type: ringing.type, caller: people.userSummary(caller) } : null;
}

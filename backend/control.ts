// Faults and events on demand, for tests and developers. In one process call its methods; from outside POST /control/<method>
// with the arguments as a JSON list, for example ["/wallet/"] to /control/fail.
import type { FastifyInstance } from 'fastify';
import type { BackendEvent, BackendEvents } from '../contract/events.ts';
import type { PushPayload, Reply } from '../contract/records.ts';
import type { ConnectionType } from '../contract/words.ts';
import { messages } from './chat/chat.ts';
import { ring } from './connections/asking.ts';
import { book } from './connections/paid-connections.ts';
import type { Backend } from './server/backend.ts';
import { type Message, outbox } from './server/outbox.ts';
import { service } from './server/service.ts';
import { DAY_MS, HOUR_MS } from './server/time.ts';
import type { Person } from './town/town.ts';
import { ledger } from './wallet/ledger.ts';

interface Fault {
  path: string;
  /** HTTP status. */
  status?: number;
  reply?: Reply;
  /** ms before the request goes on. */
  delay?: number;
}

export class Control {
  private readonly backend: Backend;
  private readonly freeSecondsAtStart: number;
  private faults: Fault[] = [];

  constructor(backend: Backend) {
    this.backend = backend;
    this.freeSecondsAtStart = backend.options.freeSeconds;
  }

  /** People are named by their nick. */
  private person(nick: string): Person {
    const person = this.backend.town.byNick(nick);
    if (!person) throw new Error(`Nobody is called ${nick}`);
    return person;
  }

  /** The town as at the start: everybody is signed out. */
  reset(): void {
    this.faults = [];
    this.backend.options.freeSeconds = this.freeSecondsAtStart;
    this.backend.reset();
  }

  /** A token without signing in by hand. */
  signIn(nick: string): { token: string; id: number } {
    const person = this.person(nick);
    return { token: this.backend.town.signIn(person, 'null'), id: person.id };
  }

  /** False: from now on the backend knows nothing but what the real one does. See server/additions.ts. */
  additions(on: boolean): void {
    this.backend.additions.on = on;
  }

  /** Every token of the user is refused from now on. */
  revoke(nick: string): void {
    this.backend.town.signOutEverywhere(this.person(nick).id);
  }

  /** The version that the app should have, "major.minor.patch". */
  version(version: string): void {
    service(this.backend.town).version = version;
  }

  technicalBreak(on: boolean): void {
    service(this.backend.town).technicalBreak = on;
    this.backend.hub.toEveryone(on ? 'show-technical-break' : 'hide-technical-break', {});
  }

  /** Yellow warns until it is confirmed; red ends the account. */
  card(nick: string, infoType: 'yellow-card' | 'red-card'): void {
    const person = this.person(nick);
    this.emit(nick, 'abuse-content-show', { infoType });
    if (infoType === 'yellow-card') person.warned = true;
    else {
      person.blocked = true;
      this.backend.people.announce(person);
    }
  }

  /** `caller` is calling `called`, as an app that starts now finds out. */
  pendingConnection(caller: string, called: string, kind: ConnectionType = 'video'): void {
    ring(this.backend, kind, this.person(caller), this.person(called));
  }

  /** Sets both parts of a balance, in dollars. */
  balance(nick: string, value: number, promo = 0): void {
    ledger(this.backend.town).set(this.person(nick).id, Math.round(value * 100), Math.round(promo * 100));
  }

  /** So many finished calls, the latest so many days ago, each an hour after the one before. The client has to have the money. */
  paidCalls(client: string, drovante: string, count: number, cents = 20, days = 0): void {
    const call = { type: 'payment-video', client: this.person(client).id, drovante: this.person(drovante).id, hourlyPrice: 36 } as const;
    for (let left = count - 1; left >= 0; left--) {
      book(this.backend, { ...call, cents, seconds: 60 + cents, at: Date.now() - days * DAY_MS - left * HOUR_MS });
    }
  }

  /** Two people have written to each other: so many messages, the latest just now, on so many days. */
  conversation(one: string, other: string, count: number, days = 1): void {
    const [first, second] = [this.person(one).id, this.person(other).id];
    const aDay = Math.ceil(count / days);
    for (let index = 0; index < count; index++) {
      const left = count - 1 - index;
      const at = Date.now() - Math.floor(left / aDay) * DAY_MS - (left % aDay) * 20_000;
      // Each writes a few in a row.
      const [from, to] = index % 5 < 3 ? [first, second] : [second, first];
      messages(this.backend.town).add({ from, to, content: `Message ${index + 1}`, at, isRead: true });
    }
  }

  /** Seconds of a call before it costs anything, for the backend and every page that is loaded from now on. */
  freeSeconds(seconds: number): void {
    this.backend.options.freeSeconds = seconds;
  }

  /** The next request to the path ends with an HTTP error. Paths go without "/api" and query: "/wallet/". */
  fail(path: string, status = 500): void {
    this.faults.push({ path, status });
  }

  /** The next request to the path is answered with a "no". */
  refuse(path: string, reply: Reply = { status: 'error' }): void {
    this.faults.push({ path, reply });
  }

  /** The next request to the path waits first. */
  delay(path: string, ms: number): void {
    this.faults.push({ path, delay: ms });
  }

  /** Ends the user's sockets; the app connects again by itself. */
  dropSockets(nick: string): void {
    const { id } = this.person(nick);
    this.backend.hub.drop(id);
    this.backend.signalling.drop(id);
    this.backend.messenger.drop(id);
  }

  emit<K extends BackendEvent>(nick: string, event: K, record: BackendEvents[K]): void {
    this.backend.hub.toUser(this.person(nick).id, event, record);
  }

  /** The `extras` say what it is about: `{ type: 'start-video' }` wakes the phone for a call that waits. */
  push(nick: string, push: PushPayload): void {
    this.emit(nick, 'push', push);
  }

  /** Mails and letters, the newest last. */
  outbox(): Message[] {
    return outbox(this.backend.town).messages;
  }

  /** The fault that was ordered for a request, if any; each strikes once. */
  takeFault(url: string): Fault | undefined {
    const plain = (path: string): string => path.replace(/\?.*$/, '').replace(/\/$/, '');
    const index = this.faults.findIndex(fault => plain(fault.path) === plain(url));
    return index < 0 ? undefined : this.faults.splice(index, 1)[0];
  }
}

type Command = Exclude<keyof Control, 'takeFault'>;
const COMMANDS: Command[] = [
  'reset', 'signIn', 'revoke', 'version', 'technicalBreak', 'card', 'pendingConnection', 'balance', 'paidCalls', 'conversation', 'freeSeconds', 'additions', 'fail', 'refuse',
  'delay', 'dropSockets', 'emit', 'push', 'outbox',
];

export function controlRoutes(app: FastifyInstance, control: Control, appURL: string): void {
  app.addHook('preHandler', async (request, reply) => {
    const fault = control.takeFault(request.url);
    if (fault?.delay) await new Promise(resolve => setTimeout(resolve, fault.delay));
    if (fault?.status) return reply.code(fault.status).send({ status: 'error' });
    if (fault?.reply) return reply.send(fault.reply);
  });

  // Web pages from elsewhere have no business here.
  const mayControl = (origin?: string): boolean => !origin || (!!appURL && origin === new URL(appURL).origin);

  for (const command of COMMANDS) {
    app.route({
      method: command === 'outbox' ? ['GET', 'POST'] : 'POST',
      url: `/control/${command}`,
      handler: async (request, reply) => {
        if (!mayControl(request.headers.origin)) return reply.code(403).send({ status: 'error' });
        const given = Array.isArray(request.body) ? request.body : [];
        const answer = (control[command] as (...given: unknown[]) => unknown)(...given);
        return reply.type('application/json').send(JSON.stringify(answer ?? { status: 'ok' }, null, 2));
      },
    });
  }
}

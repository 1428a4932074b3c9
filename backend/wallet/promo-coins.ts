// Promo coins: points for steps in the app and for paid connections. They are no money.
import type { PromoCoin, PromoCoinPage } from '../../contract/replies.ts';
import { paidConnections } from '../connections/paid-connections.ts';
import { pageOf } from '../server/answers.ts';
import { askedLanguage } from '../server/asking.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { ago, DAY_MS, HOUR_MS } from '../server/time.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';

/**
 * One line of the list, worked out anew on each request from steps and paid connections; only the
 * times of the steps are kept. The color is null for connections.
 */
interface Grant {
  title: string;
  color: string | null;
  value: number;
  /** ms */
  at: number;
}

/**
 * The step objects themselves are the keys of each user's map, so they have to stay the same
 * objects while the town runs.
 */
interface Step {
  title: Text;
  color: string;
  value: number;
  isTaken(person: Person): boolean;
  /** So long after the account was made, where it was taken before the town starts. */
  hours: number;
}

const PAGE = 20;
const STEPS: readonly Step[] = [
  { title: 'Welcome to Drovo', color: '#007FC6', value: 5, isTaken: () => true, hours: 0 },
  { title: 'Your first promo video', color: '#F28E00', value: 20, isTaken: ({ promo }) => !!promo, hours: 20 },
  { title: 'Your profile is verified', color: '#319B39', value: 15, isTaken: ({ verified }) => verified, hours: 50 },
];
const CONNECTIONS = { 'payment-video': 'Drovo Video', 'payment-location': 'Drovo NOW' };

/** By user: when they took each step, and when they last read the list, in ms. */
const known = ofTown(() => new Map<number, { steps: Map<Step, number>; readAt: number }>());

/** Whoever is seen for the first time has taken their steps earlier. */
function stateOf({ town }: Backend, me: Person) {
  // No state means first sight: steps already fulfilled are then dated back. For a known user, a
  // step found fulfilled now is dated now and so shows up as unread.
  const state = known(town).get(me.id);
  // On first sight the list counts as read a day ago, so only grants of the last 24 hours are
  // unread.
  const { steps, readAt } = state ?? { steps: new Map<Step, number>(), readAt: Date.now() - DAY_MS };
  for (const step of STEPS) {
    // Never in the future: an account made 10 hours ago and already verified would get hour 50, so
    // it gets the present instead. A step once taken keeps its time, even if isTaken turns false
    // later.
    if (!steps.has(step) && step.isTaken(me)) steps.set(step, state ? Date.now() : Math.min(Date.now(), me.createdAt + step.hours * HOUR_MS));
  }
  if (!state) known(town).set(me.id, { steps, readAt });
  return { steps, readAt };
}

/** Newest first. */
function grantsOf(backend: Backend, me: Person): Grant[] {
  const steps = [...stateOf(backend, me).steps].map(([{ title, color, value }, at]) => ({ title: say(askedLanguage(), title), color, value, at }));
  // Only the Drovante of a connection earns coins, not the client, and a connection without coins
  // gives no line.
  const connections = paidConnections(backend.town).of(me.id).flatMap(({ drovante, promoCoins, type, at }) =>
    drovante === me.id && promoCoins ? { title: CONNECTIONS[type], color: null, value: promoCoins, at } : []);
  return [...steps, ...connections].sort((a, b) => b.at - a.at);
}

const sum = (grants: Grant[]): number => grants.reduce((total, { value }) => total + value, 0);

export const promoCoinSum = (backend: Backend, me: Person, counts: (grant: Grant) => boolean): number => sum(grantsOf(backend, me).filter(counts));

/**
 * Strictly later than the last reading. Both calls go through stateOf, and the first one stores
 * the state, so the second sees the same readAt.
 */
const unread = (backend: Backend, me: Person): number => grantsOf(backend, me).filter(({ at }) => at > stateOf(backend, me).readAt).length;

const coins = (backend: Backend, me: Person, page: unknown): PromoCoin[] => pageOf(grantsOf(backend, me), page, PAGE)
  .map(({ title, color, value, at }) => ({ value, ago: ago(at), promo_coin_object: { title, color, path: null } }));

/**
 * The sum and the unread mark cover all grants, while the list holds only the first 20.
 */
export const promoCoinPage = (backend: Backend, me: Person): PromoCoinPage =>
  ({ promo_coins: coins(backend, me, 1), sum_promo_coins: sum(grantsOf(backend, me)), was_read: !unread(backend, me) });

export function promoCoinsRoom(backend: Backend): void {
  backend.people.addOwnFacts(me => ({ promoCoinCounter: unread(backend, me) }));

  backend.route('GET /user/promo-coin/', ({ me, query }) => ({ promo_coins: coins(backend, me, query['page']) }));
  backend.route('GET /user/promo-coin/check-unread', ({ me }) => ({ counter: unread(backend, me) }));
  backend.route('POST /user/promo-coin/read', ({ me }) => {
    // The state is brought up to date before the clock is read, so a step first noticed by this
    // very request counts as read too.
    known(backend.town).set(me.id, { ...stateOf(backend, me), readAt: Date.now() });
  });
}

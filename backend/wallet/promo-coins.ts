// Promo coins: points for steps in the app. They are no money.
import type { PromoCoinPage } from '../../contract/replies.ts';
import { ago, pageOf } from '../server/answers.ts';
import { askedLanguage } from '../server/asking.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';

interface Grant {
  id: number;
  title: Text;
  color: string | null;
  value: number;
  /** ms */
  at: number;
  wasRead: boolean;
}

const PAGE = 20;
const HOUR_MS = 60 * 60 * 1000;

const WELCOME: Text = 'Welcome to Drovo';
const PROMO_VIDEO: Text = 'Your first promo video';
const VERIFIED: Text = 'Your profile is verified';

class PromoCoins {
  private readonly grants = new Map<number, Grant[]>();

  /** Newest first. Who is seen for the first time gets what their profile has earned already. */
  of(person: Person): Grant[] {
    const known = this.grants.get(person.id);
    if (known) return known;
    const first = (id: number, title: Text, value: number, color: string | null, hours: number): Grant => {
      const at = person.createdAt + hours * HOUR_MS;
      return { id, title, value, color, at, wasRead: Date.now() - at > 24 * HOUR_MS };
    };
    const grants = [first(1, WELCOME, 5, '#007FC6', 0)];
    if (person.promo) grants.unshift(first(2, PROMO_VIDEO, 20, '#F28E00', 20));
    if (person.verified) grants.unshift(first(3, VERIFIED, 15, '#319B39', 50));
    this.grants.set(person.id, grants);
    return grants;
  }
}

const promoCoins = ofTown(() => new PromoCoins());

const sum = (grants: Grant[]): number => grants.reduce((total, { value }) => total + value, 0);

export const promoCoinSum = ({ town }: Backend, me: Person, counts: (grant: Grant) => boolean): number =>
  sum(promoCoins(town).of(me).filter(counts));

export function promoCoinPage({ town }: Backend, me: Person, page: unknown): PromoCoinPage {
  const grants = promoCoins(town).of(me);
  return {
    promo_coins: pageOf(grants, page, PAGE).map(({ id, title, color, value, at }) => ({
      id, value, ago: ago(at), promo_coin_object: { title: say(askedLanguage(), title), color, path: null },
    })),
    sum_promo_coins: sum(grants),
    was_read: grants.every(({ wasRead }) => wasRead),
  };
}

export function promoCoinsRoom(backend: Backend): void {
  const unread = (me: Person): number => promoCoins(backend.town).of(me).filter(({ wasRead }) => !wasRead).length;
  backend.people.addOwnFacts(me => ({ promoCoinCounter: unread(me) }));

  backend.route('GET /user/promo-coin/', ({ me, query }) => promoCoinPage(backend, me, query['page']));
  backend.route('GET /user/promo-coin/check-unread', ({ me }) => ({ counter: unread(me) }));
  backend.route('POST /user/promo-coin/read', ({ me }) => {
    for (const grant of promoCoins(backend.town).of(me)) grant.wasRead = true;
  });
}

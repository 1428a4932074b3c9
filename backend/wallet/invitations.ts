// Whoever names the code of another user gets a bonus; that user gets a hundredth of all that they earn from then on.
import { type Backend, ofTown } from '../server/backend.ts';
import type { Person, Town } from '../town/town.ts';
import { ledger, type MovementKind } from './ledger.ts';

const BONUS_CENTS = 500;
const EARNINGS: readonly MovementKind[] = ['payment-video', 'payment-location', 'tip'];

/** Most earnings are too small for a share of a cent, so it is that of their sum. */
const shareOf = (town: Town, earner: number): number => Math.floor(ledger(town).of(earner)
  .filter(({ to, kind }) => to === earner && EARNINGS.includes(kind))
  .reduce((sum, { cents }) => sum + cents, 0) / 100);

/** By earner: so much of it is given, or is from before. */
const given = ofTown(() => new Map<number, number>());

export function acceptInvitation({ town }: Backend, me: Person, inviter: Person): void {
  me.invitedBy = inviter.id;
  me.profile.afiliate = inviter.nick;
  given(town).set(me.id, shareOf(town, me.id));
  // Anybody can open accounts and name themselves.
  ledger(town).credit(me.id, BONUS_CENTS, 'bonus', { promo: true });
}

/** After each earning. */
export function shareEarnings({ town }: Backend, earner: number): void {
  const inviter = town.people.get(town.people.get(earner)?.invitedBy ?? 0);
  if (!inviter) return;
  const [share, before] = [shareOf(town, earner), given(town).get(earner) ?? 0];
  // As credit to spend: two who tip each other to and fro would else make money that can be paid out.
  if (share > before) ledger(town).credit(inviter.id, share - before, 'affiliate', { promo: true });
  given(town).set(earner, share);
}

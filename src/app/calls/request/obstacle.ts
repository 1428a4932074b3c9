import type { PresenceReply } from '@contract/replies';

/** Why somebody can't be called now; the first reason counts. */
export type Obstacle = 'wallet' | 'away' | 'ownCall' | 'ringing' | 'blocked' | 'busy';

/** A connection starts only with a dollar. */
const LEAST_WALLET = 1;

/** Who has agreed on a price in the chat is there, whatever their status says. */
export function obstacleTo(reply: PresenceReply, agreed: boolean): Obstacle | null {
  if (!(reply.my_wallet >= LEAST_WALLET)) return 'wallet';
  if (reply.blocked) return 'blocked';
  if (!reply.active_now) return 'away';
  if (reply.my_profile_status === 'taken' && !agreed) return 'ownCall';
  if (reply.pending_incoming_connection) return 'ringing';
  if (!['free', 'online'].includes(reply.status_title) && !agreed) return 'busy';
  return null;
}

import type { PresenceReply } from '@contract/replies';
import { type ConnectionType, inCents, LEAST_CONNECTION_CENTS } from '@contract/words';
import { isThere } from '../../core/users/presence';

/** What can stand against a connection, and what the client reads then. Who has agreed on a price in the chat is there, whatever their status says. */
export const OBSTACLES = {
  wallet: { text: 'wallet0value', stands: ({ my_wallet }) => !(inCents(my_wallet) >= LEAST_CONNECTION_CENTS) },
  blocked: { text: 'nieMoznaWykonacPolaczeniaUzytkownikZablokowany', stands: ({ blocked }) => blocked },
  away: { text: 'uzytkownikJestTerazNiedostapny', stands: ({ active_now }) => !active_now },
  /** A screen of its own says so. */
  ownCall: { stands: ({ my_profile_status }, agreed) => my_profile_status === 'taken' && !agreed },
  ringing: { text: 'uzytkownikJestTerazNiedostapny', stands: reply => reply.pending_incoming_connection },
  busy: { text: 'uzytkownikJestTerazNiedostapny', stands: ({ status_title }, agreed) => !isThere(status_title) && !agreed },
} satisfies Record<string, { text?: string; stands: (reply: PresenceReply, agreed: boolean) => boolean }>;

export type Obstacle = keyof typeof OBSTACLES;

/** The first that stands is told. */
const AGAINST: Record<ConnectionType, readonly Obstacle[]> = {
  video: ['wallet', 'blocked', 'away', 'ownCall', 'ringing', 'busy'],
  location: ['ownCall', 'blocked', 'busy', 'wallet'],
};

export const obstacleTo = (type: ConnectionType, reply: PresenceReply, agreed = false): Obstacle | null =>
  AGAINST[type].find(name => OBSTACLES[name].stands(reply, agreed)) ?? null;

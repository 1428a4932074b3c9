import type { LastSeen } from '@contract/records';
import type { ShownPresence } from '@contract/words';

export interface PresenceUpdate {
  id: number;
  status?: ShownPresence;
  status_title?: ShownPresence;
  active_now?: boolean;
  last_login_at?: LastSeen;
  price_per_minute?: number;
}

/** Every topic of the event bus with its payload. Here stand those of no room; each room adds its own in its `topics.d.ts`. */
export interface Topics {
  /** The backend refuses the token. */
  'relogin': true;
  /** A page or panel could not be loaded. */
  'app:panel-missing': void;
  /** The own presence, as others see it. */
  'my-account:status': ShownPresence;
  /** What is known anew of somebody's presence: every list, card and conversation shows it. */
  'user:presence': PresenceUpdate;
}

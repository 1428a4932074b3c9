import type { UserStatusChange } from '@contract/events';
import type { ShownPresence } from '@contract/words';

export interface Side {
  id: number;
  /** The presence that they have chosen. */
  status?: ShownPresence | null;
}

/** Who has gone out of sight stays there whatever they do. */
export const isVisible = ({ status }: Side): boolean => status !== 'offline' && status !== 'ghost';

/** A call changes how both are shown. Who keeps their presence is replaced by the other; null when both keep it. */
export function pairChange(first: Side, second: Side, status: 'taken' | 'free'): UserStatusChange | null {
  if (!isVisible(first) && !isVisible(second)) return null;
  return {
    user1: isVisible(first) ? first.id : second.id,
    user2: isVisible(second) ? second.id : first.id,
    status,
  };
}

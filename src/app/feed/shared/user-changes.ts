import type { UserRecord } from '@contract/records';
import type { EventBus } from '../../core/event-bus';
import { type End, Subscriptions } from '../../core/listeners';
import type { PresenceUpdate } from '../../core/topics';

/**
 * What happens to the users of a list: presence, follow mark, distance. Every screen with user cards hears it and
 * changes its own records; the cards show what they are given. Fields that didn't come are left out.
 */
export function onUserChange(bus: EventBus, change: (id: number, fields: Partial<UserRecord>) => void): End {
  const subscriptions = new Subscriptions();
  subscriptions.add(
    bus.subscribe('user-card-change-status', update => change(update.id, presence(update))),
    bus.subscribe('user-card-change-distance', ({ id, distance, distance_meters }) => change(id, { distance, distance_meters })),
    bus.subscribe('start-page:add-favourite', id => change(id, { is_in_my_favourite: true })),
    bus.subscribe('start-page:remove-favourite', id => change(id, { is_in_my_favourite: false })),
  );
  return () => subscriptions.end();
}

function presence({ status, status_title, active_now, last_login_at }: PresenceUpdate): Partial<UserRecord> {
  // Being in a call is no choice: the chosen presence stays.
  const fields = { status: status === 'taken' ? undefined : status, status_title, active_now, last_login_at };
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));
}

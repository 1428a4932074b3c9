import type { UserRecord } from '@contract/records';
import type { EventBus } from '../../core/events/event-bus';
import { given, presenceFields } from '../../core/users/presence';
import { type End, Subscriptions } from '../../platform/listeners';

/**
 * What happens to the users of a list: presence, follow mark, distance. Every screen with user cards hears it and
 * changes its own records; the cards show what they are given. Fields that didn't come are left out.
 */
export function onUserChange(bus: EventBus, change: (id: number, by: (user: UserRecord) => UserRecord) => void): End {
  const subscriptions = new Subscriptions();
  subscriptions.add(
    bus.subscribe('user:presence', update => change(update.id, user => ({ ...user, ...presenceFields(update) }))),
    bus.subscribe('user:distance-lost', id => change(id, user => ({ ...user, distance: null, distance_meters: null }))),
    bus.subscribe('user:followed', id => change(id, user => withFollow(user, true))),
    bus.subscribe('user:unfollowed', id => change(id, user => withFollow(user, false))),
  );
  return () => subscriptions.end();
}

/** The own follow counts among the followers, where their number is known. */
function withFollow(user: UserRecord, followed: boolean): UserRecord {
  if (user.is_in_my_favourite === followed) return user;
  const followers = user.followers === undefined ? undefined : Math.max(0, user.followers + (followed ? 1 : -1));
  return { ...user, is_in_my_favourite: followed, ...given({ followers }) };
}

// Who is there: the chosen presence and the activity ping.
import type { PresenceReply } from '../../contract/replies.ts';
import type { Presence } from '../../contract/words.ts';
import { connections } from '../connections/connections.ts';
import { otherPerson } from '../server/answers.ts';
import { type Backend, Refused } from '../server/backend.ts';
import { oneOf } from '../server/fields.ts';
import { isTimezone } from '../server/time.ts';
import { markSeen } from './town.ts';

const PRESENCES = ['free', 'online', 'offline', 'ghost'] as const;

export function presence(backend: Backend): void {
  const { people, hub } = backend;

  backend.route('GET /user/profile/ping', ({ me }) => markSeen(me));

  backend.route('GET /user/status/', ({ me }) => ({ user_status: me.status }));
  // "taken" from the request on, also while it still rings.
  backend.route('GET /status/my-account', ({ me }) => ({ status: people.ownStatus(me) }));

  backend.route('PUT /user/status/', ({ me, body }) => {
    // "taken" is no choice: it follows from the call or job.
    if (body['user_status'] === 'taken') return;
    const status = oneOf<Presence>(PRESENCES)(body['user_status']);
    if (!status) throw new Refused({ status: 'validation' });
    connections(backend.town).declare(me.id, me.id, false);
    if (people.setStatus(me, status)) people.announceUnasked(me);
  });

  backend.route('GET /user/status/:id', ({ me, params }): PresenceReply => {
    const person = otherPerson(backend, me, params['id']);
    const blocked = people.areBlocked(me.id, person.id);
    return {
      ...people.presenceForReader(person),
      blocked,
      my_wallet: people.spendable(me.id),
      price: person.profile.price,
      my_profile_status: people.ownStatus(me),
      pending_incoming_connection: !blocked && !!(connections(backend.town).awaitedCaller(person.id) ?? connections(backend.town).ringingAt(person.id)),
    };
  });

  /** How often the hint of an own status was shown. */
  backend.route('POST /user/status/counter', ({ me, body }) => {
    const status = oneOf(['free', 'offline', 'ghost'] as const)(body['user_status'] === 'online' ? 'free' : body['user_status']);
    if (!status) throw new Refused({ status: 'validation' });
    me.statusHints[status]++;
  });

  hub.on('user-status-change', ({ me }, { user1, user2, status }) => {
    const ids = [...new Set([Number(user1), Number(user2)])];
    // Beside another id it comes from a connection, and so does "taken".
    const chosen = oneOf<Presence>(PRESENCES)(status);
    if (chosen && ids.length === 1 && ids[0] === me.id) people.setStatus(me, chosen);
    const theirs = ids.filter(id => connections(backend.town).declare(me.id, id, status === 'taken'));
    if (!backend.additions.knows('records made anew')) {
      if (theirs.length) hub.toEveryone('user-status-change', { user1, user2, status });
      return;
    }
    for (const id of theirs) {
      const person = backend.town.people.get(id);
      if (person) people.announce(person);
    }
  });

  hub.on('publish-taken-status-to-my-devices', ({ me }, { uuid, action }) => {
    if (action !== 'show' && action !== 'hide') return;
    hub.toUser(me.id, 'publish-taken-status-to-my-devices', { uuid: String(uuid).slice(0, 100), action, caller: me.id });
  });

  backend.route('POST /user/profile/agree-gps-client', ({ me }) => {
    me.profile.gps_client = true;
  });

  backend.route('POST /user/config/timezone', ({ me, body }) => {
    const { timezone } = body;
    if (!isTimezone(timezone)) throw new Refused({ status: 'validation' });
    me.timezone = timezone;
  });
}

// Who is there: the chosen presence, the activity ping, and the position on the map.
import type { PresenceReply } from '../../contract/replies.ts';
import type { Presence } from '../../contract/words.ts';
import { connections } from '../connections/connections.ts';
import { type Backend, Refused } from '../server/backend.ts';
import { number, oneOf } from '../server/fields.ts';
import { markSeen, type Person, type Town } from './town.ts';

const PRESENCES = ['free', 'online', 'offline', 'ghost'] as const;

export function presence(backend: Backend): void {
  const { people, hub } = backend;
  const other = (town: Town, me: Person, id: string | undefined): Person => {
    const person = town.people.get(Number(id));
    if (!person || person === me) throw new Refused({ status: 'error' });
    return person;
  };

  backend.route('GET /user/profile/ping', ({ me }) => markSeen(me));

  backend.route('GET /user/status/', ({ me }) => ({ user_status: me.status }));
  // "taken" tells a device that a connection runs on another one; what rings does so on all of them.
  backend.route('GET /status/my-account', ({ me }) => ({ status: connections(backend.town).ringingAt(me.id) ? me.status : people.ownStatus(me) }));

  backend.route('PUT /user/status/', ({ me, body }) => {
    // "taken" is no choice: it follows from the call or job.
    if (body['user_status'] === 'taken') return;
    const status = oneOf<Presence>(PRESENCES)(body['user_status']);
    if (!status) throw new Refused({ status: 'validation' });
    if (people.setStatus(me, status)) people.announce(me);
  });

  backend.route('GET /user/status/:id', ({ me, params }): PresenceReply => {
    const person = other(backend.town, me, params['id']);
    const blocked = person.blocked || people.areBlocked(me.id, person.id);
    return {
      ...people.presenceForReader(person),
      blocked,
      my_wallet: people.spendable(me.id),
      price: person.profile.price,
      my_profile_status: people.ownStatus(me),
      pending_incoming_connection: !blocked && !!(connections(backend.town).markOn(person.id) ?? connections(backend.town).ringingAt(person.id)),
    };
  });

  /** How often the hint of an own status was shown. */
  backend.route('POST /user/status/counter', ({ me, body }) => {
    const status = oneOf(['free', 'offline', 'ghost'] as const)(body['user_status'] === 'online' ? 'free' : body['user_status']);
    if (!status) throw new Refused({ status: 'validation' });
    me.statusHints[status]++;
  });

  hub.on('user-status-change', ({ me }, { user1, user2, status }) => {
    const ids = new Set([Number(user1), Number(user2)]);
    if (!ids.has(me.id)) return;
    // Beside another id it comes from a call, and so do "taken" and "free": calls and jobs announce them by themselves.
    const chosen = oneOf<Presence>(PRESENCES)(status);
    if (chosen && ids.size === 1) people.setStatus(me, chosen);
    people.announce(me);
  });

  hub.on('publish-taken-status-to-my-devices', ({ me, socket }, { uuid, action }) => {
    if (action !== 'show' && action !== 'hide') return;
    hub.toUser(me.id, 'publish-taken-status-to-my-devices', { uuid: String(uuid).slice(0, 100), action, caller: me.id }, socket);
  });

  // The position on the map

  backend.route('GET /user/location/', ({ me }) => {
    const position = people.position(me);
    return {
      latitude: position?.latitude ?? null,
      longitude: position?.longitude ?? null,
      location: me.profile.location,
      valid_until_with_user_timezone: position?.valid_until_with_user_timezone ?? null,
    };
  });

  backend.route('GET /user/location/:id', ({ me, params }) => {
    const { latitude, longitude, location } = people.userRecord(me, other(backend.town, me, params['id']));
    return { latitude, longitude, location };
  });

  backend.route('PUT /user/location/', ({ me, body }) => {
    const [latitude, longitude] = [number(-90, 90)(body['latitude']), number(-180, 180)(body['longitude'])];
    const ends = body['valid_until_with_user_timezone'];
    const until = momentIn('Europe/Warsaw', body['valid_until']);
    if (!me.is_drovante || latitude === undefined || longitude === undefined || !until || typeof ends !== 'string' || !momentIn('UTC', ends)) {
      throw new Refused({ status: 'validation' });
    }
    me.position = { latitude, longitude, until, valid_until_with_user_timezone: ends };
    people.announcePosition(me, me.position);
  });

  backend.route('DELETE /user/location/', ({ me }) => {
    me.position = null;
    const { latitude, longitude } = me.profile;
    if (latitude !== null && longitude !== null) people.announcePosition(me, { latitude, longitude });
  });

  // A fresh measurement: it moves the marker only of those who have put themselves on the map.
  hub.on('user-location-changed', ({ me }, sent) => {
    const [latitude, longitude] = [number(-90, 90)(sent.latitude), number(-180, 180)(sent.longitude)];
    const position = people.position(me);
    if (!position || latitude === undefined || longitude === undefined) return;
    people.announcePosition(me, Object.assign(position, { latitude, longitude }));
  });

  backend.route('POST /user/profile/agree-gps-client', ({ me }) => {
    me.profile.gps_client = true;
  });

  backend.route('POST /user/config/timezone', ({ me, body }) => {
    const { timezone } = body;
    if (typeof timezone !== 'string' || !isTimezone(timezone)) throw new Refused({ status: 'validation' });
    me.timezone = timezone;
  });
}

function isTimezone(name: string): boolean {
  try {
    return !!new Intl.DateTimeFormat('en', { timeZone: name });
  } catch {
    return false;
  }
}

/** The time in ms of "YYYY-MM-DD HH:mm:ss" on a clock of that zone; undefined when the text is none. */
function momentIn(timeZone: string, text: unknown): number | undefined {
  if (typeof text !== 'string' || !/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(text)) return undefined;
  const asUtc = Date.parse(`${text.replace(' ', 'T')}Z`);
  if (Number.isNaN(asUtc)) return undefined;
  // "GMT+02:00", or "GMT" alone
  const offsetAt = (time: number): number => {
    const name = new Intl.DateTimeFormat('en', { timeZone, timeZoneName: 'longOffset' }).formatToParts(time).find(part => part.type === 'timeZoneName')!.value;
    const [, sign, hours = 0, minutes = 0] = /GMT([+-])(\d\d):(\d\d)/.exec(name) ?? [];
    return (sign === '-' ? -1 : 1) * (Number(hours) * 60 + Number(minutes)) * 60_000;
  };
  return asUtc - offsetAt(asUtc - offsetAt(asUtc));
}

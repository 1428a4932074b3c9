// Presence windows: a Drovante's live position, shown for as long as they have said and no longer.
import { type Backend, Refused } from '../server/backend.ts';
import { number } from '../server/fields.ts';
import { isTimezone, momentIn } from '../server/time.ts';
import { tellOfPosition } from '../town/relations.ts';
import type { Person } from '../town/town.ts';

/** The longest time that a timer takes. */
const LONGEST_MS = 2 ** 31 - 1;

/**
 * A window lives in `me.position`: PUT replaces it, a measurement changes it in place and DELETE
 * sets it to null. The timer in `endInTime` tells these cases apart by the object's identity.
 */
export function presenceWindows(backend: Backend): void {
  const { people, hub, additions } = backend;

  const announceUnasked = (person: Person): void => {
    if (additions.knows('user-location-changed unasked')) people.announcePosition(person);
  };

  backend.route('GET /user/location/', ({ me }) => {
    const position = people.position(me);
    return {
      latitude: position?.latitude ?? null,
      longitude: position?.longitude ?? null,
      location: me.profile.location,
      valid_until_with_user_timezone: position?.valid_until_with_user_timezone ?? null,
      timezone: position?.timezone ?? null,
    };
  });

  backend.route('GET /user/location/:id', ({ me, params }) => {
    const person = backend.town.people.get(Number(params['id']));
    // Asking for oneself is refused just like an id that nobody has.
    if (!person || person === me) throw new Refused({ status: 'error' });
    const { latitude, longitude, location } = people.userRecord(me, person);
    return { latitude, longitude, location };
  });

  backend.route('PUT /user/location/', ({ me, body }) => {
    const [latitude, longitude] = [number(-90, 90)(body['latitude']), number(-180, 180)(body['longitude'])];
    const ends = body['valid_until_with_user_timezone'];
    const until = momentIn('Europe/Warsaw', body['valid_until']);
    // Only `valid_until`, read as Warsaw time, decides when the window ends. The other text merely
    // has to parse and is handed back as it came.
    const isOver = !until || until <= Date.now();
    if (!me.is_drovante || latitude === undefined || longitude === undefined || isOver || typeof ends !== 'string' || !momentIn('UTC', ends)) {
      throw new Refused({ status: 'validation' });
    }
    // Has to be read before the position is replaced. Whoever is already on the map and sends a
    // new place is no news to others.
    const wasThere = !!people.position(me);
    const timezone = isTimezone(body['timezone']) ? body['timezone'] : null;
    me.position = { latitude, longitude, until, valid_until_with_user_timezone: ends, timezone };
    announceUnasked(me);
    if (!wasThere && me.status !== 'ghost') tellOfPosition(backend, me);
    endInTime(me);
  });

  /** Maps that are open at that moment hear of it. */
  const endInTime = (person: Person): void => {
    const { position } = person;
    const end = (): void => {
      // A later PUT stores another object and DELETE stores null, so the timer of an earlier
      // window finds a mismatch and stays silent.
      const isStillTheirs = person.position === position && backend.town.people.get(person.id) === person;
      if (isStillTheirs && !people.position(person)) announceUnasked(person);
    };
    // Node fires after 1 ms when a delay exceeds 2 ** 31 - 1, hence the cap. With `unref` a
    // pending window doesn't keep the process alive.
    setTimeout(end, Math.min(position!.until - Date.now(), LONGEST_MS)).unref();
  };

  backend.route('DELETE /user/location/', ({ me }) => {
    me.position = null;
    announceUnasked(me);
  });

  // A fresh measurement: it moves the marker only of those who have put themselves on the map.
  hub.on('user-location-changed', ({ me }, sent) => {
    const [latitude, longitude] = [number(-90, 90)(sent.latitude), number(-180, 180)(sent.longitude)];
    const position = people.position(me);
    if (!position || latitude === undefined || longitude === undefined) return;
    // Changed in place, so the timer still recognises its window; `until` stays, and moving
    // doesn't prolong it.
    Object.assign(position, { latitude, longitude });
    people.announcePosition(me);
  });
}

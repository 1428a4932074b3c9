// Who is where: the people in a map's view, and where it opens.
import type { MapMarker } from '../../contract/replies.ts';
import { readFilter, search } from '../search.ts';
import type { Backend } from '../server/backend.ts';
import { countryAt, placeOfLanguage, type Position } from '../town/places.ts';
import type { Person } from '../town/town.ts';
import { visibleDrovantes } from '../town/visible.ts';

/** So many degrees around its middle a phone shows the map that has just opened. */
const [HIGH, WIDE] = [6, 4.5];

export function mapAreas(backend: Backend): void {
  const { people } = backend;

  /** Who has no place isn't on the map. */
  const marker = (me: Person, person: Person): MapMarker[] => {
    const { latitude, longitude } = people.place(me, person);
    if (latitude == null || longitude == null) return [];
    const push_image = people.avatar(person).path_thumbnail;
    const user = { ...people.userCard(me, person), latitude, longitude, push_image, active_gps: !!people.livePosition(me, person) };
    return [{ latitude, longitude, user, 0: user.nick }];
  };
  /** Those in view whom the map does not have yet. */
  const markers = (me: Person, found: Person[], body: Record<string, unknown>) => {
    const [north, east, south, west] = ['lat0', 'lng0', 'lat1', 'lng1'].map(name => Number(body[name])) as [number, number, number, number];
    const shown = new Set(Array.isArray(body['ids']) ? body['ids'].map(Number) : []);
    // A view across the date line has its west to the right of its east.
    const inView = ({ latitude, longitude }: MapMarker): boolean => latitude <= north && latitude >= south
      && (west <= east ? longitude >= west && longitude <= east : longitude >= west || longitude <= east);
    return { users: found.filter(({ id }) => !shown.has(id)).flatMap(person => marker(me, person)).filter(inView) };
  };

  backend.route('POST /user/find/location/map', ({ me, body }) => {
    const found = markers(me, visibleDrovantes(backend, me), body);
    const own = markers(me, [me], body).users.map(entry => ({ ...entry, user: { ...entry.user, owner: true } }));
    return { users: [...own, ...found.users] };
  });
  backend.route('POST /user/find/map-search', ({ me, query, body }) => markers(me, search(backend, me, readFilter(query)), body));
  backend.route('GET /user/find/location/', ({ me }) => {
    const found = visibleDrovantes(backend, me).flatMap(person => marker(me, person));
    return { users: found, counter: found.length };
  });

  /** Where most people can be called: in the language's country, or anywhere when it has none of them. */
  backend.route('GET /place/:locale', ({ me, params }) => {
    const middle = placeOfLanguage(params['locale'] ?? '') ?? placeOfLanguage('pl')!;
    const homes = [me, ...visibleDrovantes(backend, me)].flatMap(person => {
      const { latitude, longitude } = person.profile;
      const isReady = person !== me && people.canBeCalled(person);
      return latitude === null || longitude === null ? [] : [{ latitude, longitude, isReady }];
    });
    const readyAround = ({ latitude, longitude }: Position): number => homes.filter(other => other.isReady
      && Math.abs(other.latitude - latitude) < HIGH && Math.abs(other.longitude - longitude) < WIDE).length;
    const places = homes.map(home => ({ ...home, ready: readyAround(home) })).filter(({ ready }) => ready).sort((a, b) => b.ready - a.ready);
    const { latitude, longitude } = places.find(place => countryAt(place) === middle.country) ?? places[0] ?? middle;
    return { latitude, longitude };
  });
}

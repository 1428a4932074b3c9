// Finding people by filters, and what somebody searched for before.
import type { SearchParams, UserRecord } from '../contract/records.ts';
import { pageOf, refusal } from './server/answers.ts';
import { askedLanguage } from './server/asking.ts';
import { type Backend, ofTown } from './server/backend.ts';
import { age } from './server/fields.ts';
import { DAY_MS } from './server/time.ts';
import { say, type Text } from './texts/texts.ts';
import { hashtags } from './town/people.ts';
import { countryAt, findPlace, kilometres, type Place, type Position, suggestPlaces } from './town/places.ts';
import { plain } from './town/plain.ts';
import { relations } from './town/relations.ts';
import type { Person } from './town/town.ts';
import { visibleDrovantes } from './town/visible.ts';

/**
 * These three lists drive both the reading of a query and the Filter type. A name added here is
 * parsed and typed at once, but has no effect until search() tests it.
 */
const FLAGS = [
  'active', 'active_language', 'by_avatar', 'by_verified', 'by_promo_story', 'by_active', 'by_active_now', 'by_languages',
  'by_new_drovo', 'by_active_in_24',
] as const;
const TEXTS = ['gender', 'city', 'content', 'who', 'type'] as const;
const NUMBERS = ['age_from', 'age_to', 'price_from', 'price_to', 'distance', 'latitude', 'longitude', 'limit', 'page'] as const;

type Filter = Record<(typeof FLAGS)[number], boolean> & Record<(typeof TEXTS)[number], string>
  & Record<(typeof NUMBERS)[number], number | null>;

const NEW_DAYS = 30;
/** Around a city when no distance is given. */
const CITY_KM = 30;
/** As an upper end: or more. */
const TOP_PRICE = 999;
const LONGEST_PAGE = 50;
const HISTORY = 100;

/**
 * Never fails: a flag is on only for "true" or "1", a missing text becomes empty, and a number
 * that can't be read becomes null. So readFilter({}) is a filter that lets everybody through.
 */
export function readFilter(query: Record<string, string | undefined>): Filter {
  const number = (name: string): number | null => {
    const text = query[name]?.trim();
    // Blank text has to be caught first, since Number('') would be 0. A written "0" stays 0.
    return text && Number.isFinite(Number(text)) ? Number(text) : null;
  };
  return Object.fromEntries([
    ...FLAGS.map(name => [name, query[name] === 'true' || query[name] === '1']),
    ...TEXTS.map(name => [name, (query[name] ?? '').trim()]),
    ...NUMBERS.map(name => [name, number(name)]),
  ]) as Filter;
}

const positionOf = ({ profile: { latitude, longitude } }: Person): Position | null =>
  latitude === null || longitude === null ? null : { latitude, longitude };

/**
 * A bound of null or 0 is no bound. With neither, even an unknown value passes; with one, it
 * fails. From 50 with no upper end, an age of 52 passes and an unknown age doesn't.
 */
const within = (value: number | null, from: number | null, to: number | null): boolean =>
  (!from && !to) || (value !== null && value >= (from ?? 0) && value <= (to || Infinity));

function isAt(person: Person, place: Place, radius: number | null): boolean {
  const position = positionOf(person);
  if (!position) return false;
  // A country without a radius is matched by its borders. With a radius it is treated like a city,
  // as a circle around its position.
  if (place.isCountry && !radius) return countryAt(position) === place.country;
  return kilometres(position, place) <= (radius || CITY_KM);
}

/** Every word has to be found somewhere. */
function mentions(person: Person, words: string): boolean {
  const { first_name, last_name, description, location } = person.profile;
  // Joined into one text, so the words of a query may be spread over nick, names, description,
  // location and hashtags.
  const text = plain([person.nick, first_name, last_name, description, location, ...hashtags(person)].join(' '));
  // Both sides go through plain(), or they would not compare alike. Words match inside longer
  // ones, too. A leading "#" leaves an empty word, which every text includes, so "#city walk" asks
  // for "city" and "walk" only.
  return plain(words).split(/[\s,#@]+/).every(word => text.includes(word));
}

/**
 * Each condition passes when its part of the filter is unset, and all have to pass. The order is
 * that of visibleDrovantes, which the pages of a search build on.
 */
export function search(backend: Backend, me: Person, filter: Filter): Person[] {
  const place = filter.city ? findPlace(filter.city) : null;
  // Compared with null because 0 is a valid coordinate. This point counts only when no place was
  // found and a distance is given.
  const here = filter.latitude !== null && filter.longitude !== null ? { latitude: filter.latitude, longitude: filter.longitude } : null;
  // An upper price of 999 or more is no limit, and a lower price of 1 is treated likewise below.
  // So the form's 1 to 999 also finds people without a price, while 80 to 100 leaves them out.
  const top = filter.price_to !== null && filter.price_to < TOP_PRICE ? filter.price_to : null;
  const followed = relations(backend.town);
  return visibleDrovantes(backend, me).filter(person => {
    const speaksMine = person.languages.some(language => me.languages.includes(language));
    const position = positionOf(person);
    return (!['male', 'female'].includes(filter.gender) || person.profile.gender === filter.gender)
      && (!filter.content || mentions(person, filter.content))
      && (!filter.who || mentions(person, filter.who))
      && (!place || isAt(person, place, filter.distance))
      && (place || !here || !filter.distance || (!!position && kilometres(position, here) <= filter.distance))
      && within(person.profile.price, filter.price_from === 1 ? null : filter.price_from, top)
      && within(person.profile.birth_date ? age(person.profile.birth_date) : null, filter.age_from, filter.age_to)
      && (filter.type !== 'favourite' || followed.isFollowing(me.id, person.id))
      && (!(filter.active_language || filter.by_languages) || speaksMine)
      && (!filter.by_active || backend.people.presence(person).status_title === 'free')
      && (!(filter.active || filter.by_active_now) || backend.people.canBeCalled(person))
      && (!filter.by_avatar || !!person.avatar)
      && (!filter.by_verified || person.verified)
      && (!filter.by_promo_story || !!person.promo)
      && (!filter.by_new_drovo || Date.now() - person.createdAt < NEW_DAYS * DAY_MS)
      && (!filter.by_active_in_24 || Date.now() - person.lastSeen < DAY_MS);
  });
}

const NO_PLACE: Text = 'Enter correct city';

/** What the town suggests. */
const HOT: { title: Text; filter: Partial<Filter> }[] = [
  { title: 'On camera right now', filter: { by_promo_story: true, by_active_now: true } },
  { title: 'Newest promo videos', filter: { by_promo_story: true } },
];

interface Running { filter: Filter; given: Set<number> }

/** A user's searches, newest first, and how far each device has read its last one. */
class Searches {
  /**
   * By user id.
   */
  readonly histories = new Map<number, SearchParams[]>();
  /**
   * "<user id> <device>", so that two devices of one user page through different searches. A new
   * search on a device replaces its last one.
   */
  readonly running = new Map<string, Running>();
}
const searches = ofTown(() => new Searches());

export function searchRoom(backend: Backend): void {
  const { people } = backend;
  /** As their cards show it: who has chosen to be inactive isn't. */
  const countActive = (found: Person[]): number => found.filter(person => people.canBeCalled(person)).length;

  /** On a map, too. */
  const card = (me: Person, person: Person): UserRecord => ({ ...people.userCard(me, person), ...people.place(me, person) });

  /** The next page of a search; who was on an earlier one does not come again. */
  const nextPage = (me: Person, { filter, given }: Running, found = search(backend, me, filter)): UserRecord[] => {
    // The search runs afresh for each later page, and people may have come or gone since. Leaving
    // out those already given, instead of counting an offset, keeps anybody from being repeated or
    // skipped when the list shifts. With 25 found and a limit of 10, the pages have 10, 10, 5 and
    // then nobody.
    const page = found.filter(person => !given.has(person.id)).slice(0, sizeOf(filter));
    for (const { id } of page) given.add(id);
    return page.map(person => card(me, person));
  };

  const keep = (me: Person, id: number, filter: Filter): void => {
    const { histories } = searches(backend.town);
    const kept: SearchParams = { ...toParams(filter), page: 1, limit: sizeOf(filter), save: 'on' };
    // Goes by the keys of the new entry, so id and time_token, which only the stored ones have,
    // don't count. Values are compared with ===, which works as long as toParams gives plain texts
    // and numbers.
    const isSame = (earlier: SearchParams): boolean => Object.entries(kept).every(([name, value]) => earlier[name as keyof SearchParams] === value);
    const now = Date.now();
    const others = (histories.get(me.id) ?? []).filter(earlier => !isSame(earlier));
    // A repeated search moves to the front instead of appearing twice. Without a usable id, the
    // time in milliseconds serves as one. Beyond 100 entries the oldest fall off.
    histories.set(me.id, [{ ...kept, id: id || now, time_token: now }, ...others].slice(0, HISTORY));
  };

  backend.route('GET /users-listing/find', ({ me, device, query }) => {
    const filter = readFilter(query);
    // Has to come before the search, which takes a city it can't find as no city at all and would
    // ignore the place. It also keeps such a search out of the history.
    if (filter.city && !findPlace(filter.city)) {
      return { users: [], counter: 0, counter_active: 0, errors: { location: say(askedLanguage(), NO_PLACE) } };
    }
    if (query['save'] === 'on') keep(me, Number(query['id']), filter);
    const found = search(backend, me, filter);
    // Whoever belongs on earlier pages counts as given: page 3 with a limit of 10 marks the first
    // 20, so the reply starts with the 21st. A missing page or page 0 marks nobody. nextPage adds
    // to this same set, which is how the paginate request knows where to go on.
    const running = { filter, given: new Set(found.slice(0, ((filter.page || 1) - 1) * sizeOf(filter)).map(({ id }) => id)) };
    searches(backend.town).running.set(`${me.id} ${device}`, running);
    return { users: nextPage(me, running, found), counter: found.length, counter_active: countActive(found) };
  });
  backend.route('GET /users-listing/find/paginate', ({ me, device }) => {
    const running = searches(backend.town).running.get(`${me.id} ${device}`);
    const page = running ? nextPage(me, running) : [];
    // Null tells that the search is at its end, and is also the answer when this device has not
    // searched yet.
    return page.length ? page : null;
  });
  // Pages by number alone: it neither touches the running search of the device nor writes to the
  // history.
  backend.route('GET /user/find/', ({ me, query }) => {
    const filter = readFilter(query);
    const found = search(backend, me, filter);
    return { users: pageOf(found, filter.page, sizeOf(filter)).map(person => card(me, person)), counter: found.length };
  });

  const hotFilter = (id: number): Filter => {
    // Ids start at 1. Anything outside the list, or no number at all, finds nothing and is
    // refused.
    const hot = HOT[id - 1];
    if (!hot) throw refusal('This search is over');
    return { ...readFilter({}), ...hot.filter };
  };
  backend.route('GET /users-listing/search-hot', ({ me }) => {
    // The first that finds anybody.
    const results = HOT.map((hot, index) => ({ hot, id: index + 1, found: search(backend, me, hotFilter(index + 1)) }));
    // When no suggestion finds anybody, the first is shown with an empty list.
    const { hot, id, found } = results.find(result => result.found.length) ?? results[0]!;
    return {
      search: { id, display_title: say(askedLanguage(), hot.title) },
      users: found.slice(0, 10).map(person => card(me, person)),
      counter: found.length,
      counter_active: countActive(found),
    };
  });
  backend.route('POST /users-listing/search-hot-switch', ({ me, device, query }) => {
    const id = Number(query['id']);
    const filter = hotFilter(id);
    // The results screen shows the suggested users at once and pages on from them.
    const given = new Set(search(backend, me, filter).slice(0, 10).map(person => person.id));
    // The 10 marked as given must match the 10 that search-hot sends, or paging would repeat or
    // skip people.
    searches(backend.town).running.set(`${me.id} ${device}`, { filter, given });
    return { search: { ...toParams(filter), id } };
  });

  // An unknown city is no error here: both coordinates are null and is_country is false.
  backend.route('GET /users-listing/place', ({ query }) => {
    const place = findPlace(query['city'] ?? '');
    return { lat: place?.latitude ?? null, lng: place?.longitude ?? null, is_country: place?.isCountry ?? false };
  });
  // The map service's.
  backend.publicRoute('GET /maps/api/geocode/json', ({ query }) =>
    ({ results: suggestPlaces(query['address'] ?? '').map(address_components => ({ address_components })) }));

  backend.route('GET /user/finder/', ({ me }) => ({ finders: searches(backend.town).histories.get(me.id) ?? [] }));
  backend.route('POST /user/finder/clear', ({ me }) => void searches(backend.town).histories.delete(me.id));
}

/**
 * Keeps a page between 1 and 50 people, whatever was asked: no limit gives 10, 0 gives 1, 7.9
 * gives 7 and 200 gives 50.
 */
const sizeOf = ({ limit }: Filter): number => Math.min(LONGEST_PAGE, Math.max(1, Math.trunc(limit ?? 10)));

/** As the search form writes it, with flags as "0" and "1". */
function toParams(filter: Filter): SearchParams {
  // Unset numbers become empty texts, but unset prices become 1 and 999, which search() reads as
  // no limit. A stored search therefore finds the same when it is sent again.
  const flags = Object.fromEntries(FLAGS.map(name => [name, filter[name] ? '1' : '0']));
  const { gender, city, content, who, latitude, longitude } = filter;
  return {
    gender: gender as NonNullable<SearchParams['gender']>, city, content, who, latitude, longitude,
    age_from: filter.age_from ?? '', age_to: filter.age_to ?? '', distance: filter.distance ?? '',
    price_from: filter.price_from ?? 1, price_to: filter.price_to ?? 999, ...flags,
  };
}

// Where the places are that people type: towns and countries, countries in every interface language.
import cityTimezones from 'city-timezones';
import type { AddressComponent } from '../../contract/replies.ts';
import { languageTag, UI_LANGUAGES } from '../../contract/words.ts';
import { type Town, townsNamed } from './gazetteer.ts';
import { plain } from './plain.ts';

export interface Position {
  latitude: number;
  longitude: number;
}

export interface Place extends Position {
  /** ISO 3166-1 alpha-2, upper case. */
  country: string;
  isCountry: boolean;
}

/** Which country lies where is told by its bigger cities. */
const cities = cityTimezones.cityMapping.map(({ lat, lng, iso2 }) => ({ latitude: lat, longitude: lng, country: iso2 }));
const countries = [...new Set(cities.map(({ country }) => country))].filter(country => /^[A-Z]{2}$/.test(country));

/** Countries by their plain names in every interface language. */
const countryNames = new Map(UI_LANGUAGES.toReversed().flatMap(language => {
  const names = new Intl.DisplayNames([languageTag(language), 'en'], { type: 'region' });
  return countries.map(country => [plain(names.of(country) ?? country), country] as const);
}));

/** The middle of its cities. */
function countryPlace(country: string): Place | null {
  const own = cities.filter(city => city.country === country);
  if (!own.length) return null;
  const mean = (side: 'latitude' | 'longitude'): number => own.reduce((sum, city) => sum + city[side], 0) / own.length;
  return { latitude: mean('latitude'), longitude: mean('longitude'), country, isCountry: true };
}

/** The best known first, and late who has that name only besides their own: Dayton was once a Venice. */
function bestKnown(wanted: string, towns: Iterable<Town>): Town[] {
  const renown = (town: Town): number => town.renown * (plain(town.name).startsWith(plain(wanted)) ? 1000 : 1);
  return [...towns].sort((a, b) => renown(b) - renown(a));
}

/** "Warsaw", "Warsaw, Poland" or "Poland"; null when there is no such place. */
export function findPlace(text: string): Place | null {
  const [first = '', ...rest] = text.split(',').map(plain);
  const country = countryNames.get(rest.at(-1) ?? '');
  const named = countryNames.get(first);
  // Lebanon is also a town in the United States.
  if (named && !country) return countryPlace(named);
  const towns = first ? bestKnown(first, townsNamed(first, true)).filter(town => !country || town.country === country) : [];
  // With its country it is one that was picked, by its own name.
  const found = country && towns.find(({ name }) => plain(name) === first) || towns[0];
  return found ? { latitude: found.latitude, longitude: found.longitude, country: found.country, isCountry: false } : null;
}

const english = new Intl.DisplayNames('en', { type: 'region' });
const SUGGESTIONS = 8;
const MOST_COMPARED = 100;

/**
 * The biggest towns with a name that begins so in any language, as map services describe them. They are called the same
 * for everybody: what one person picks, others read. Of two with the same name and country `findPlace` knows the
 * better known one, so only that is offered.
 */
export function suggestPlaces(text: string): AddressComponent[][] {
  const [wanted = ''] = text.split(',');
  if (!wanted.trim()) return [];
  const begun: Town[] = [];
  for (const town of townsNamed(wanted)) if (begun.push(town) === MOST_COMPARED) break;
  const found = new Map<string, AddressComponent[]>();
  // "Wien" is all of Vienna's name, and only the beginning of Wiener Neustadt's.
  for (const { name, country } of [...bestKnown(wanted, townsNamed(wanted, true)), ...bestKnown(wanted, begun)]) {
    found.set(`${name}, ${country}`, [
      { long_name: name, types: ['locality', 'political'] },
      { long_name: english.of(country)!, types: ['country', 'political'] },
    ]);
    if (found.size === SUGGESTIONS) break;
  }
  return [...found.values()];
}

/** The country of a language tag: "pl-PL", "pt". */
export function placeOfLanguage(tag: string): Place | null {
  try {
    return countryPlace(new Intl.Locale(tag).maximize().region ?? '');
  } catch {
    return null;
  }
}

/** Great-circle distance. */
export function kilometres(a: Position, b: Position): number {
  const radians = (degrees: number): number => degrees * Math.PI / 180;
  const halfChord = Math.sin(radians(b.latitude - a.latitude) / 2) ** 2
    + Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude)) * Math.sin(radians(b.longitude - a.longitude) / 2) ** 2;
  return 2 * 6371 * Math.asin(Math.sqrt(halfChord));
}

const countriesAt = new Map<string, string>();

/** The country of the nearest city. */
export function countryAt(position: Position): string {
  const key = `${position.latitude} ${position.longitude}`;
  const known = countriesAt.get(key);
  if (known) return known;
  const nearest = cities.reduce((best, city) => {
    const distance = kilometres(position, city);
    return distance < best.distance ? { distance, country: city.country } : best;
  }, { distance: Infinity, country: '' });
  countriesAt.set(key, nearest.country);
  return nearest.country;
}

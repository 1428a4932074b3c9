// Where the places are that people type: cities and countries, countries in every interface language.
import cityTimezones from 'city-timezones';
import type { AddressComponent } from '../../contract/replies.ts';
import { languageTag, UI_LANGUAGES } from '../../contract/words.ts';

export interface Position {
  latitude: number;
  longitude: number;
}

export interface Place extends Position {
  /** ISO 3166-1 alpha-2, upper case. */
  country: string;
  isCountry: boolean;
}

/** Lower case without accents: "Łódź" and "lodz" are the same. */
export const plain = (text: string): string => text.toLowerCase().normalize('NFD').replace(/\p{M}/gu, '').replace(/ł/g, 'l').trim();

/** What a city is called elsewhere. */
const OTHER_NAMES: Record<string, string> = {
  warszawa: 'warsaw', krakow: 'krakow', wieden: 'vienna', wien: 'vienna', londyn: 'london', paryz: 'paris', rzym: 'rome', roma: 'rome',
  mediolan: 'milan', milano: 'milan', praga: 'prague', praha: 'prague', monachium: 'munich', munchen: 'munich', kolonia: 'cologne',
  koln: 'cologne', sztokholm: 'stockholm', kopenhaga: 'copenhagen', lizbona: 'lisbon', lisboa: 'lisbon', sewilla: 'seville', sevilla: 'seville',
  madryt: 'madrid', barcelona: 'barcelona', ateny: 'athens', moskwa: 'moscow', kijow: 'kyiv', kiev: 'kyiv', wilno: 'vilnius', ryga: 'riga',
  bukareszt: 'bucharest', budapeszt: 'budapest', stambul: 'istanbul', tokio: 'tokyo', pekin: 'beijing', kair: 'cairo', 'nowy jork': 'new york',
  وارسو: 'warsaw', لندن: 'london', باريس: 'paris', القاهرة: 'cairo', عمان: 'amman', دبي: 'dubai', برلين: 'berlin', مدريد: 'madrid',
};

/** A comma parts a place from its country: "Washington, D.C." is Washington. */
const nameOf = (city: string): string => city.split(',')[0]!;

const cities = cityTimezones.cityMapping.map(({ city, city_ascii, lat, lng, pop, iso2, province, country }) => ({
  name: nameOf(city), names: [city, city_ascii].map(name => plain(nameOf(name))), latitude: lat, longitude: lng, inhabitants: pop,
  country: iso2, province, countryName: country,
}));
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

/** "Warsaw", "Warsaw, Poland" or "Poland"; null when there is no such place. */
export function findPlace(text: string): Place | null {
  const [first = '', ...rest] = text.split(',').map(plain);
  const country = countryNames.get(rest.at(-1) ?? '');
  const wanted = OTHER_NAMES[first] ?? first;
  const found = cities.filter(city => city.names.includes(wanted) && (!country || city.country === country))
    .sort((a, b) => b.inhabitants - a.inhabitants)[0];
  const named = countryNames.get(first);
  if (named) return countryPlace(named);
  return found ? { latitude: found.latitude, longitude: found.longitude, country: found.country, isCountry: false } : null;
}

const english = new Intl.DisplayNames('en', { type: 'region' });
const SUGGESTIONS = 8;

/**
 * The biggest cities whose name begins so, as map services describe them. Names are English for everybody: what one person
 * picks, others read. Of two cities with the same name and country `findPlace` knows the bigger one, so only that is offered.
 */
export function suggestPlaces(text: string): AddressComponent[][] {
  const wanted = plain(nameOf(text));
  if (!wanted) return [];
  const elsewhere = Object.keys(OTHER_NAMES).filter(name => name.startsWith(wanted)).map(name => OTHER_NAMES[name]!);
  const found = cities.filter(({ names }) => names.some(name => name.startsWith(wanted) || elsewhere.includes(name)))
    .sort((a, b) => a.inhabitants - b.inhabitants);
  return [...new Map(found.map(city => [`${city.name}, ${city.country}`, city])).values()]
    .sort((a, b) => b.inhabitants - a.inhabitants).slice(0, SUGGESTIONS)
    .map(({ name, province, country, countryName }) => [
      { long_name: name, types: ['locality', 'political'] },
      ...province ? [{ long_name: province, types: ['administrative_area_level_1', 'political'] }] : [],
      { long_name: countries.includes(country) ? english.of(country)! : countryName, types: ['country', 'political'] },
    ]);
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

import type { AddressComponent } from '@contract/replies';

export interface PickedPlace {
  /** From the country to the street: "Poland, Warsaw, Mokotów". */
  location: string;
  /** The same by the names of the parts. */
  geocode: Record<string, string>;
}

const PARTS = ['country', 'locality', 'sublocality', 'neighborhood', 'route'];

export function pickedPlace(components: readonly AddressComponent[]): PickedPlace {
  const named = (part: string) => components.findLast(({ types }) => types.includes(part))?.long_name;
  const known = PARTS.map(part => [part, named(part)]).filter((entry): entry is [string, string] => !!entry[1]);
  const geocode = Object.fromEntries(known);
  const { country, locality = named('administrative_area_level_1'), sublocality, neighborhood, route } = geocode;
  return { location: [country, locality, sublocality, neighborhood, route].filter(Boolean).join(', '), geocode };
}

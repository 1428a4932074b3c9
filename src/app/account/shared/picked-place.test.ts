import { pickedPlace } from './picked-place';

const part = (long_name: string, ...types: string[]) => ({ long_name, types });
const poland = part('Poland', 'country', 'political');
const masovia = part('Masovian', 'administrative_area_level_1', 'political');

test.each([
  [[part('Puławska', 'route'), part('Mokotów', 'political', 'sublocality'), part('Warsaw', 'locality'), masovia, poland],
    'Poland, Warsaw, Mokotów, Puławska', { country: 'Poland', locality: 'Warsaw', sublocality: 'Mokotów', route: 'Puławska' }],
  [[masovia, poland], 'Poland, Masovian', { country: 'Poland' }],
])('a place is told from its country to its street, and by its region when it has no city', (parts, location, geocode) => {
  expect(pickedPlace(parts)).toEqual({ location, geocode });
});

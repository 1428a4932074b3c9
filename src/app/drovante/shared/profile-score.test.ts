import type { OwnAccount } from '@contract/records';
import { profileScore } from './profile-score';

const letters = (count: number) => 'x'.repeat(count);
const photo = (drovante: boolean) => ({ id: 1, path: '', path_thumbnail: '', client: !drovante, drovante });
const slot = (order_position: number, path: string | null) =>
  ({ order_position, image: { path, path_thumbnail: path }, video: { path, path_webm: path, width: 0, height: 0, order_position } });

test.each<[string, number, Partial<OwnAccount>]>([
  ['nothing', 0, {}],
  ['a place, a price and an age, in the year of the 18th birthday', 15, { location: 'Poland, Warsaw', price: 12.6, birth_date: '2009-12-31' }],
  ['cleared fields', 0, { location: '', price: 0, description: '', tags: null, languages: [], birth_date: null, videos: null!, photos: null! }],
  ['100 letters of description', 4, { description: letters(100) }],
  ['101 letters', 8, { description: letters(101) }],
  ['401 letters', 12, { description: letters(401) }],
  ['29 letters of hashtags', 3, { tags: [letters(29)] }],
  ['30 letters', 5, { tags: [letters(30)] }],
  ['61 letters', 7, { tags: [letters(61)] }],
  ['two of three videos', 8, { videos: [slot(1, 'a'), slot(2, null), slot(3, 'b')] }],
  ["photos, of which one is the client's", 2, { photos: [photo(true), photo(false), photo(true)] }],
  ['a letter that is still on its way', 0, { verification_request_at: '2027-01-01', verification_done_at: null }],
  ['everything', 100, {
    path_promo_video: 'a', has_avatar: true, location: 'a', price: 1.2, birth_date: '1990-01-01', description: letters(401),
    videos: [slot(1, 'a'), slot(2, 'b'), slot(3, 'c')], photos: Array.from({ length: 12 }, () => photo(true)),
    languages: [{ id: 1, title: 'English', short_name: 'en' }], tags: [letters(61)],
    verification_request_at: '2027-01-01', verification_done_at: '2027-01-09',
  }],
])('a profile with %s has %i points', (_name, points, profile) => {
  expect(profileScore(profile, 2027)).toBe(points);
});

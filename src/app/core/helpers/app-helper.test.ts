import type { SearchParams } from '@contract/records';
import { nickReplacer } from './nick';
import { searchSummary } from './search-summary';

test.each<[SearchParams, string]>([
  [{ price_from: 1, price_to: 999, content: '', active: false, by_verified: '0', distance: '-' }, '$1-$100+'],
  [{ price_from: 1, price_to: 100 }, '$1-$100+'],
  [{ price_from: 5, price_to: 999 }, '$1-$100+'],
  [{ price_from: 1, price_to: 50 }, '$1-$50'],
  [{ price_from: 5, price_to: 100, gender: 'all' }, '$5-$100, mezczyzna, kobieta'],
  [{ age_from: '', age_to: 30, gender: 'female' }, 'kobieta, wiek 18-30'],
  [{ age_from: '25', age_to: '', city: 'Łódź', distance: 20 }, 'Łódź, 20km, wiek 25-99+'],
  [{ by_languages: '1', by_active_now: true, who: 'ola', content: 'piano' }, 'ola, piano, aktywnyTeraz, znaMojeJezyki'],
])('%o reads %s', (params, summary) => {
  expect(searchSummary(params, key => key)).toBe(summary);
});

test.each([
  ['Zoë @ home 🙂!', 'Zoëhome'],
  ['żółw_1.a-b', 'żółw_1.ab'],
  ['Оля عمر 小明', 'Оляعمر小明'],
  ['\u037f\u1885\u2139\u{1d400}x', '\u1885x'],
  ['a'.repeat(40), 'a'.repeat(30)],
])('of the nick %s stays %s', (typed, nick) => {
  expect(nickReplacer(typed)).toBe(nick);
});

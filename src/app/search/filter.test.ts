/*
 * Checks the texts and order of a filter's chips, and that taking them away one by one leaves a
 * filter that restricts nothing.
 */
import type { SearchParams } from '@contract/records';
import { ANYBODY, chipsOf, isRestricted } from './filter';

/**
 * A chip may lack a label or a value; what there is makes up its text.
 */
const shown = (filter: SearchParams) => chipsOf(filter).map(({ label, value }) => [label, value].filter(Boolean).join(' '));

test.each<[Partial<SearchParams>, string[]]>([
  [{}, []],
  [{ distance: 20, by_verified: '0', price_to: 100 }, ['20km']],
  [{ price_from: 5, price_to: 100, age_to: 30 }, ['wiek 18-30', '$5-$100']],
  [{ gender: 'all', by_active_now: '1', by_languages: true }, ['mezczyzna', 'kobieta', 'aktywnyTeraz', 'znaMojeJezyki']],
])('%o is shown as %o, and nothing of it is left once all are taken away', (fields, texts) => {
  let filter: SearchParams = { ...ANYBODY, ...fields };
  expect(shown(filter)).toEqual(texts);
  // A radius goes without saying where no city is.
  expect(isRestricted(filter)).toBe(texts.some(text => !text.endsWith('km')));
  for (const text of texts) {
    expect(shown(filter)[0]).toBe(text);
    // The chips are made anew each round, as what one takes away depends on the filter: for "all"
    // the first gender chip leaves female, and the next then leaves none.
    filter = { ...filter, ...chipsOf(filter)[0]!.without };
  }
  expect(shown(filter)).toEqual([]);
  expect(isRestricted(filter)).toBe(false);
});

/*
 * Turns a search filter into chips, each with the change that takes it away, and tells whether the
 * filter restricts whom it finds. No filter is changed here: a chip's fields are there to be laid
 * over a copy.
 */
import type { SearchParams } from '@contract/records';
import { ageRange, FLAGS, isOn, priceRange } from '../core/helpers/search-summary';

type Gender = NonNullable<SearchParams['gender']>;

/**
 * Prices of 1 to 999 and empty ages give no chip, and the chips for them lead back to these
 * values. The one for distance sets 0 instead of an empty text, which comes to the same in
 * Number(distance) > 0.
 */
export const ANYBODY: SearchParams = {
  gender: '', age_from: '', age_to: '', active: false, active_language: false, city: '', price_from: 1, price_to: 999, distance: '',
  limit: 10, page: 1, content: '', save: 'on', who: '', by_avatar: false, by_verified: false, by_promo_story: false, by_active: false,
  by_active_now: false, by_languages: false, by_new_drovo: false, by_active_in_24: false,
};

/** What is set of a filter besides its texts, and how it is taken away. */
export interface FilterChip {
  /** A dictionary key. */
  label?: string;
  value?: string;
  without: Partial<SearchParams>;
}

/**
 * Their chips come in this order, after age, price, distance and gender.
 */
const FLAG_CHIPS = [
  'by_active_now', 'by_active', 'by_promo_story', 'by_avatar', 'by_verified', 'by_new_drovo', 'by_active_in_24', 'by_languages',
] as const;

export function chipsOf(filter: SearchParams): FilterChip[] {
  const { distance, gender } = filter;
  const [ages, prices] = [ageRange(filter), priceRange(filter)];
  // What isn't set gives false and is dropped below. A gender of "all" gives two chips, each of
  // which leaves the other gender.
  const chips: (FilterChip | false)[] = [
    !!ages && { label: 'wiek', value: ages, without: { age_from: '', age_to: '' } },
    !!prices && { value: prices, without: { price_from: 1, price_to: 999 } },
    Number(distance) > 0 && { value: `${distance}km`, without: { distance: 0 } },
    (gender === 'male' || gender === 'all') && { label: 'mezczyzna', without: { gender: toggleGender(gender, 'male') } },
    (gender === 'female' || gender === 'all') && { label: 'kobieta', without: { gender: toggleGender(gender, 'female') } },
    ...FLAG_CHIPS.map(flag => isOn(filter[flag]) && { label: FLAGS[flag], without: { [flag]: false } }),
  ];
  return chips.filter(chip => chip !== false);
}

/** Both are "all". */
export function toggleGender(gender: SearchParams['gender'], toggled: 'male' | 'female'): Gender {
  const other = toggled === 'male' ? 'female' : 'male';
  // With male toggled, none becomes male, male becomes none, female becomes "all", and "all"
  // becomes female.
  const after: Record<Gender, Gender> = { '': toggled, [toggled]: '', [other]: 'all', 'all': other } as Record<Gender, Gender>;
  // A missing gender counts as none.
  return after[gender ?? ''];
}

/** A radius alone restricts nothing. */
export const isRestricted = (filter: SearchParams): boolean =>
  !!(filter.who || filter.content || filter.city) || chipsOf({ ...filter, distance: '' }).length > 0;

import type { SearchFlag, SearchParams } from '@contract/records';

/** Flags with their texts, in the order in which the summary names them. */
export const FLAGS = {
  active: 'aktywny',
  active_language: 'mojeJezyki',
  by_avatar: 'zdjecieProfilowe',
  by_verified: 'zweryfikowany',
  by_promo_story: 'promoStory',
  by_active: 'aktywny',
  by_active_now: 'aktywnyTeraz',
  by_new_drovo: 'filterNewDrovo',
  by_active_in_24: 'filterActive24',
  by_languages: 'znaMojeJezyki',
} as const;

/** The server's own history answers flags as "0" and "1". */
export const isOn = (flag: SearchFlag | null | undefined): boolean => flag === true || flag === '1';

/** The upper end that the form offers: this much an hour, or more. */
export const TOP_PRICE = 100;

/** The widest, 1 to 100 or more, goes without saying. */
export function priceRange(params: SearchParams): string {
  const from = Number(params.price_from), to = Number(params.price_to);
  return (from > 1 && to <= TOP_PRICE) || (from >= 1 && to < TOP_PRICE) ? `$${from}-$${to}` : '';
}

export function ageRange(params: SearchParams): string {
  const from = parseInt(`${params.age_from}`), to = parseInt(`${params.age_to}`);
  return from > 0 || to > 0 ? `${from || 18}-${to || '99+'}` : '';
}

/** A search in one line: "piano, Warsaw, 20km, $5-$50, Female". */
export function searchSummary(params: SearchParams, text: (key: string) => string): string {
  const { who, content, city, distance, gender } = params;
  const ages = ageRange(params);
  return [
    who, content, city,
    Number(distance) > 0 && `${distance}km`,
    priceRange(params),
    (gender === 'all' || gender === 'male') && text('mezczyzna'),
    (gender === 'all' || gender === 'female') && text('kobieta'),
    ages && `${text('wiek')} ${ages}`,
    ...Object.entries(FLAGS).map(([flag, key]) => isOn(params[flag as keyof typeof FLAGS]) && text(key)),
  ].filter(Boolean).join(', ') || '$1-$100+';
}

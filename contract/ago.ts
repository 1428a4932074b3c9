const UNITS: [Intl.RelativeTimeFormatUnit, number][] = [
  ['year', 365 * 86_400], ['month', 30 * 86_400], ['week', 7 * 86_400], ['day', 86_400], ['hour', 3600], ['minute', 60],
];

/** "5 min. ago", in the language with this tag. `at` in ms. */
export function ago(at: number, language: string): string {
  const seconds = Math.max(0, (Date.now() - at) / 1000);
  // Arabic is short anyway, and its short form puts some months into the future.
  const format = new Intl.RelativeTimeFormat([language, 'en'], { numeric: 'auto', style: language.startsWith('ar') ? 'long' : 'short' });
  const [unit, size] = UNITS.find(([, length]) => seconds >= length) ?? ['second', 1];
  // Somebody's clock may be a little ahead; below a minute it is simply "now".
  return format.format(unit === 'second' ? 0 : -Math.floor(seconds / size), unit);
}

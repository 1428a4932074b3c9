/** Numbers that the server writes as text. */
const TEXTS: ReadonlySet<string> = new Set(['user1', 'user2', 'user_promo_video_width', 'user_promo_video_height', 'lat', 'lng']);

/** What goes out, as JSON. */
export const written = (record: unknown): string =>
  JSON.stringify(record, (name, value: unknown) => typeof value === 'number' && TEXTS.has(name) ? String(value) : value);

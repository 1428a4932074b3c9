const NUMBERS = new Set([
  'id', 'user_id', 'blocked_id', 'sender', 'senderId', 'receiver', 'caller', 'person_caller', 'person_drovante', 'user1', 'user2', 'reader', 'time_token',
  'width', 'height', 'rotate', 'user_promo_video_width', 'user_promo_video_height', 'user_promo_rotate',
  'latitude', 'longitude', 'price_per_minute',
]);

/** The server writes some ids, sizes and places as text. Changes the record, which was just received, and answers it. */
export function withNumbers<T>(record: T): T {
  if (typeof record !== 'object' || !record) return record;
  const fields = record as Record<string, unknown>;
  for (const [name, value] of Object.entries(fields)) {
    if (typeof value === 'object') withNumbers(value);
    else if (NUMBERS.has(name) && typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value)) fields[name] = Number(value);
  }
  return record;
}

const IDS = new Set([
  'id', 'user_id', 'blocked_id', 'sender', 'senderId', 'receiver', 'caller', 'person_caller', 'person_drovante', 'user1', 'user2', 'reader', 'time_token',
]);

/** The server writes some ids as text. Changes the record, which was just received, and answers it. */
export function withNumericIds<T>(record: T): T {
  if (typeof record !== 'object' || !record) return record;
  const fields = record as Record<string, unknown>;
  for (const [name, value] of Object.entries(fields)) {
    if (typeof value === 'object') withNumericIds(value);
    else if (IDS.has(name) && typeof value === 'string' && /^\d+$/.test(value)) fields[name] = Number(value);
  }
  return record;
}

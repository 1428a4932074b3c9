import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

// Cheaper than a public server would choose: the tests sign in hundreds of times.
const COST = { N: 2048, r: 8, p: 1 };

/** "salt:hash", both in hexadecimal. */
export function hashPassword(password: string): string {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${scryptSync(password, salt, 32, COST).toString('hex')}`;
}

export function isPassword(password: unknown, stored: string): boolean {
  const [salt, hash] = stored.split(':').map(part => Buffer.from(part, 'hex'));
  if (typeof password !== 'string' || !salt?.length || !hash?.length) return false;
  return timingSafeEqual(scryptSync(password, salt, 32, COST), hash);
}

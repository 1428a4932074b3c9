// Secrets can be tried a few times, not until one fits.
import { Attempts } from '../server/attempts.ts';
import { ofTown } from '../server/backend.ts';
import { HOUR_MS } from '../server/time.ts';
import type { Text } from '../texts/texts.ts';
import { isPassword } from './passwords.ts';

export const TOO_MANY: Text = 'Too many attempts. Try again in an hour';

/**
 * By user and device. The devices on which the owner has never been also share a number, since anybody can claim to be many. On
 * their own devices strangers can't keep the owner out.
 */
class OutsideTries extends Attempts {
  private readonly owners: Set<string>;
  /** By user. */
  private readonly strangers: Attempts;

  constructor(owners: Set<string>, ofDevice: number, ofStrangers: number) {
    super(ofDevice, HOUR_MS);
    this.owners = owners;
    this.strangers = new Attempts(ofStrangers, HOUR_MS);
  }

  override exhausted(name: string): boolean {
    return super.exhausted(name) || (!this.owners.has(name) && this.strangers.exhausted(userIn(name)));
  }

  override fail(name: string): void {
    super.fail(name);
    if (!this.owners.has(name)) this.strangers.fail(userIn(name));
  }
}

const userIn = (name: string): string => name.split(' ')[0]!;

export const tries = ofTown(() => {
  /** "<user> <device>", where somebody has shown that the account is theirs. */
  const owners = new Set<string>();
  return {
    owners,
    signIns: new OutsideTries(owners, 10, 50),
    recoveryMails: new OutsideTries(owners, 5, 20),
    /** By address and device. */
    recoveryPins: new Attempts(5, HOUR_MS),
    // Of who is signed in, by user.
    passwords: new Attempts(5, HOUR_MS),
    pins: new Attempts(3, HOUR_MS),
  };
});

/** Why a secret isn't taken; null when it is right. */
export function refusedSecret(left: Attempts, name: string, given: unknown, hash: string, wrong: Text): Text | null {
  if (!left.exhausted(name)) {
    if (isPassword(given, hash)) {
      left.forget(name);
      return null;
    }
    left.fail(name);
  }
  return left.exhausted(name) ? TOO_MANY : wrong;
}

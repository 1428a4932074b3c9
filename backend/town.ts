// The people of the demo town and who of them is signed in. The same at every start.
import { randomBytes } from 'node:crypto';
import type { ProfileRecord } from '../contract/records.ts';

/** An account as the backend keeps it. Rooms keep what is theirs (balances, messages, calls) themselves. */
export interface Person {
  id: number;
  nick: string;
  email: string;
  /** Salted hash, never the password. */
  password: string;
  is_drovante: boolean;
  profile: Partial<ProfileRecord>;
  /** Blocked by the operators. */
  blocked: boolean;
  /** Time of the last activity ping, in ms; a seeded free Drovante counts as active until the first sign-in. */
  lastSeen: number;
}

interface Session {
  userId: number;
  device: string;
}

export class Town {
  readonly people = new Map<number, Person>();
  private readonly sessions = new Map<string, Session>();

  byNick(nick: string): Person | undefined {
    return [...this.people.values()].find(person => person.nick === nick.toLowerCase());
  }

  signIn(person: Person, device: string): string {
    const token = randomBytes(32).toString('hex');
    this.sessions.set(token, { userId: person.id, device });
    return token;
  }

  signedIn(token: string): Person | undefined {
    const session = this.sessions.get(token);
    return session && this.people.get(session.userId);
  }

  signOut(token: string): void {
    this.sessions.delete(token);
  }
}

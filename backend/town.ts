// The people of the town and who of them is signed in.
import { randomBytes } from 'node:crypto';
import type { Gender, Presence, UiLanguage } from '../contract/words.ts';
import { seededPeople } from './seeds.ts';

/** Paths on the REST server, below "/media/". */
export interface Picture {
  path: string;
  path_thumbnail: string;
}

export interface Photo extends Picture {
  id: number;
  drovante: boolean;
  client: boolean;
}

export interface CoverVideo {
  /** Slot 1, 2 or 3. */
  order_position: number;
  path: string;
  path_webm: string | null;
  still: Picture;
  width: number;
  height: number;
}

export interface PromoVideo {
  title: string;
  hash_tags: string;
  /** Degrees. */
  rotate: number;
  width: number;
  height: number;
  path: string;
  path_webm: string | null;
  /** Upright cover. */
  cover: string;
  /** Lying cover. */
  coverSmall: string;
  isNew: boolean;
}

/** What somebody writes about themselves, under its wire names. */
export interface Profile {
  first_name: string | null;
  last_name: string | null;
  gender: Gender;
  /** "YYYY-MM-DD" */
  birth_date: string | null;
  phone: string | null;
  /** Dollars an hour; 0 for clients. */
  price: number;
  location: string | null;
  location_short: string | null;
  latitude: number | null;
  longitude: number | null;
  description: string | null;
  description_client: string | null;
  info: string | null;
  email_paypal: string | null;
  afiliate: string | null;
  application_language: UiLanguage;
  dark_mode: boolean;
  /** The live position is shared on the map. */
  gps_drovante: boolean;
  gps_client: boolean;
}

/** An account. Rooms keep what is theirs (balances, messages, calls, who follows whom) themselves. */
export interface Person {
  id: number;
  /** Lower case. */
  nick: string;
  email: string;
  /** Salted hash, never the password. */
  password: string;
  is_drovante: boolean;
  verified: boolean;
  drovoteam: boolean;
  is_from_social_media: boolean;
  /** Blocked by the operators. */
  blocked: boolean;
  /** The presence that the person chose. */
  status: Presence;
  /** Time of the last activity ping, in ms; a seeded free Drovante is always active until the first sign-in (Infinity). */
  lastSeen: number;
  createdAt: number;
  profile: Profile;
  /** Spoken languages, ISO 639-1, the best spoken first. */
  languages: string[];
  /** The hashtags as one text: "#warsaw #food". */
  hashtags: string;
  avatar: Picture | null;
  cover: string | null;
  photos: Photo[];
  coverVideos: CoverVideo[];
  promo: PromoVideo | null;
  /** Followers who are not people of this town. */
  followersElsewhere: number;
}

export interface Session {
  token: string;
  userId: number;
  device: string;
}

export class Town {
  readonly people = new Map<number, Person>();
  private readonly sessions = new Map<string, Session>();
  private nextId: number;

  constructor() {
    for (const person of seededPeople()) this.people.set(person.id, person);
    this.nextId = Math.max(...this.people.keys()) + 1;
  }

  byNick(nick: string): Person | undefined {
    const wanted = nick.toLowerCase();
    return [...this.people.values()].find(person => person.nick === wanted);
  }

  byEmail(email: string): Person | undefined {
    const wanted = email.toLowerCase();
    return [...this.people.values()].find(person => person.email === wanted);
  }

  add(person: Omit<Person, 'id'>): Person {
    const added = { ...person, id: this.nextId++ };
    this.people.set(added.id, added);
    return added;
  }

  /** One session a device: signing in again there ends the one before. Browsers without an id keep theirs side by side. */
  signIn(person: Person, device: string): string {
    const known = device && device !== 'null' && device !== 'undefined';
    for (const session of this.sessions.values()) {
      if (known && session.device === device) this.sessions.delete(session.token);
    }
    const token = randomBytes(32).toString('hex');
    this.sessions.set(token, { token, userId: person.id, device });
    person.lastSeen = Date.now();
    return token;
  }

  signedIn(token: string): Person | undefined {
    const session = this.sessions.get(token);
    return session && this.people.get(session.userId);
  }

  sessionsOf(userId: number): Session[] {
    return [...this.sessions.values()].filter(session => session.userId === userId);
  }

  signOut(token: string): void {
    this.sessions.delete(token);
  }
}

// The people of the town and who of them is signed in.
import { randomBytes } from 'node:crypto';
import type { ConfigSwitch, Gender, Presence, UiLanguage } from '../../contract/words.ts';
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
  cover: string | null;
  /** Lying cover. */
  coverSmall: string | null;
  /** What the lying cover was cropped from. */
  coverWhole: string | null;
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
  /** The parts of the place as the map service names them. */
  geocode: Record<string, string> | null;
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

/** Where a Drovante is for a while, shown on the map in place of the profile's location. */
export interface Position {
  latitude: number;
  longitude: number;
  /** ms */
  until: number;
  /** "YYYY-MM-DD HH:mm:ss" on the user's clock. */
  valid_until_with_user_timezone: string;
  /** That clock's, as far as it is known. */
  timezone?: string | null;
}

/** An account. Rooms keep what is theirs (balances, messages, calls, who follows whom) themselves. */
export interface Person {
  id: number;
  /** Unique whatever its case; also the code with which a new user names who invited them. */
  nick: string;
  /** Lower case. */
  email: string;
  /** Salted hash, never the password; empty when there is none to know. */
  password: string;
  /** The account at a provider with which this one was made. */
  social: { method: string; userId: string } | null;
  is_generated_email: boolean;
  is_generated_password: boolean;
  /** Registered through a provider and not yet asked for a nick. */
  awaitsNick: boolean;
  nickChanges: number;
  invitedBy: number | null;
  is_drovante: boolean;
  verified: boolean;
  /** ISO dates. */
  verification: { requested: string | null; sent: string | null; done: string | null; code: string };
  drovoteam: boolean;
  /** Blocked by the operators. */
  blocked: boolean;
  /** Has a yellow card that they have not yet confirmed. */
  warned: boolean;
  /** The presence that the person chose. */
  status: Presence;
  /** How often the hint of each own status was shown. */
  statusHints: { free: number; offline: number; ghost: number };
  /** Time of the last activity ping, in ms; a seeded free Drovante is always active until the first sign-in (Infinity). */
  lastSeen: number;
  createdAt: number;
  timezone: string;
  position: Position | null;
  profile: Profile;
  config: Record<ConfigSwitch, boolean>;
  /** Still has to choose between client and Drovante on the own account page. */
  awaitsDecision: boolean;
  /** The app is to rebuild its stored chat list. */
  reloadChat: boolean;
  /** Spoken languages, ISO 639-1, the best spoken first. */
  languages: string[];
  /** The hashtags as one text: "#warsaw #food". */
  hashtags: string;
  avatar: Picture | null;
  cover: string | null;
  photos: Photo[];
  coverVideos: CoverVideo[];
  promo: PromoVideo | null;
  /** What was sent for a promo video that is still being uploaded. */
  nextPromo: Partial<PromoVideo>;
  /** Followers who are not people of this town. */
  followersElsewhere: number;
}

/** A sign of life. Others read how long ago it was, so who is invisible leaves none. */
export function markSeen(person: Person): void {
  if (person.status !== 'ghost') person.lastSeen = Date.now();
}

export interface Session {
  token: string;
  userId: number;
  device: string;
}

export class Town {
  readonly people = new Map<number, Person>();
  private readonly sessions = new Map<string, Session>();
  private readonly ended: (session: Session) => void;
  private lastId: number;
  private lastPhoto = 0;

  /** `ended` hears of every session that ends. */
  constructor(ended: (session: Session) => void = () => undefined) {
    this.ended = ended;
    for (const person of seededPeople(() => this.newPhotoId())) this.people.set(person.id, person);
    this.lastId = Math.max(...this.people.keys());
  }

  newPhotoId(): number {
    return ++this.lastPhoto;
  }

  byNick(nick: string): Person | undefined {
    const wanted = nick.toLowerCase();
    return [...this.people.values()].find(person => person.nick.toLowerCase() === wanted);
  }

  byEmail(email: string): Person | undefined {
    const wanted = email.toLowerCase();
    return [...this.people.values()].find(person => person.email === wanted);
  }

  /** How many have named this user as the one who invited them. */
  invitedBy(userId: number): number {
    return [...this.people.values()].filter(person => person.invitedBy === userId).length;
  }

  add(person: Omit<Person, 'id'>): Person {
    const added = { ...person, id: ++this.lastId };
    this.people.set(added.id, added);
    return added;
  }

  remove(person: Person): void {
    this.signOutEverywhere(person.id);
    this.people.delete(person.id);
  }

  /** One session a device: signing in again there ends one's session before. Browsers without an id keep theirs side by side. */
  signIn(person: Person, device: string): string {
    const known = device && device !== 'null' && device !== 'undefined';
    for (const session of this.sessions.values()) {
      // Others may know the device's id.
      if (known && session.device === device && session.userId === person.id) this.signOut(session.token);
    }
    const token = randomBytes(32).toString('hex');
    this.sessions.set(token, { token, userId: person.id, device });
    // Clients choose no presence: they are free whenever they are there.
    if (!person.is_drovante) person.status = 'free';
    markSeen(person);
    return token;
  }

  signedIn(token: string): Person | undefined {
    const session = this.sessions.get(token);
    const person = session && this.people.get(session.userId);
    return person?.blocked ? undefined : person;
  }

  sessionsOf(userId: number): Session[] {
    return [...this.sessions.values()].filter(session => session.userId === userId);
  }

  signOut(token: string): void {
    const session = this.sessions.get(token);
    if (!session) return;
    this.sessions.delete(token);
    this.ended(session);
  }

  signOutEverywhere(userId: number, except?: string): void {
    for (const { token } of this.sessionsOf(userId)) if (token !== except) this.signOut(token);
  }
}

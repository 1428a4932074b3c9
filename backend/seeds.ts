// The people of the town as accounts: the same at every start.
import { hashPassword } from './passwords.ts';
import type { Config, Person, Profile } from './town.ts';

/** Every seeded account is `<nick>@drovo.test` with this password. */
export const DEMO_PASSWORD = 'drovo-demo';
const demoHash = hashPassword(DEMO_PASSWORD);

export const newProfile = (known: Partial<Profile> = {}): Profile => ({
  first_name: null, last_name: null, gender: 'unisex', birth_date: null, phone: null, price: 0,
  location: null, geocode: null, location_short: null, latitude: null, longitude: null,
  description: null, description_client: null, info: null, email_paypal: null, afiliate: null,
  application_language: 'en', dark_mode: false, gps_drovante: false, gps_client: false, ...known,
});

const CONFIG: Config = {
  show_creator: false, push_favourite_added: true, push_cash_transfer: true, push_new_promo_story: true, push_status_online: true,
  push_new_map_position: true, push_reaction: true, push: true, led: true, wake_screen: true, vibrate: true, ring_call: true,
  ring_message: true, autosave: false, autoremove: false, localization: true, country: '', city: '', street: '', zip: '',
};

export const newPerson = (known: Pick<Person, 'nick' | 'email' | 'password'> & Partial<Omit<Person, 'id'>>): Omit<Person, 'id'> => ({
  social: null, is_generated_email: false, is_generated_password: false, awaitsNick: false, nickChanges: 0, invitedBy: null,
  is_drovante: false, published: false, verified: false, verification: { requested: null, sent: null, done: null, code: '' },
  drovoteam: false, blocked: false, warned: false, status: 'free', statusHints: { free: 0, offline: 0, ghost: 0 },
  lastSeen: Date.now(), createdAt: Date.now(), timezone: 'Europe/Warsaw', position: null, profile: newProfile(), config: { ...CONFIG },
  awaitsDecision: false, reloadChat: false, languages: [], hashtags: '',
  avatar: null, cover: null, photos: [], coverVideos: [], promo: null, nextPromo: {}, followersElsewhere: 0, ...known,
});

const DAY = 24 * 3600_000;

const seed = (nick: string, known: Partial<Omit<Person, 'id'>> = {}) => newPerson({
  nick, email: `${nick}@drovo.test`, password: demoHash, createdAt: Date.now() - 90 * DAY, languages: ['en'],
  lastSeen: known.is_drovante && known.status === 'free' ? Infinity : Date.now() - DAY, ...known,
});

export function seededPeople(): Person[] {
  return [
    seed('ola', { profile: newProfile({ first_name: 'Ola', gender: 'female' }) }),
    seed('bartek', { is_drovante: true, status: 'free', verified: true, followersElsewhere: 12, profile: newProfile({ first_name: 'Bartek', gender: 'male', price: 36, location: 'Warsaw, Poland', location_short: 'Warsaw', latitude: 52.2497, longitude: 21.0122, birth_date: '1990-09-03' }) }),
    seed('eva', { is_drovante: true, status: 'offline', profile: newProfile({ first_name: 'Eva', gender: 'female', price: 72, birth_date: '1988-01-27' }) }),
    seed('zoe', { profile: newProfile({ first_name: 'Zoe', gender: 'female' }) }),
    seed('marek', { is_drovante: true, status: 'free', profile: newProfile({ first_name: 'Marek', gender: 'male', price: 360, birth_date: '1967-06-12' }) }),
    seed('ida', { profile: newProfile({ first_name: 'Ida', gender: 'female' }) }),
    seed('max', { blocked: true, profile: newProfile({ first_name: 'Max', gender: 'male' }) }),
  ].map((person, index) => ({ ...person, id: index + 1 }));
}

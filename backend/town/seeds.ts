// The people of the town as accounts: the same at every start.
import { CONFIG_SWITCHES } from '../../contract/words.ts';
import { hashPassword } from '../accounts/passwords.ts';
import { DAY_MS, HOUR_MS } from '../server/time.ts';
import { townPeople, type TownPerson, type TownPicture } from './town-people.ts';
import type { Person, Picture, Profile } from './town.ts';

/** Every seeded account is `<nick>@drovo.test` with this password. */
export const DEMO_PASSWORD = 'drovo-demo';
/**
 * Worked out once on loading and shared by all seeded accounts.
 */
const demoHash = hashPassword(DEMO_PASSWORD);

/**
 * The given fields come last and win over the defaults, so a caller names only what differs.
 */
export const newProfile = (known: Partial<Profile> = {}): Profile => ({
  first_name: null, last_name: null, gender: 'unisex', birth_date: null, phone: null, price: 0,
  location: null, geocode: null, location_short: null, latitude: null, longitude: null,
  description: null, description_client: null, info: null, email_paypal: null, afiliate: null,
  application_language: 'en', dark_mode: false, gps_drovante: false, gps_client: false, ...known,
});

/**
 * Everything but the id, which the caller has to add. Each call builds new arrays and objects, so
 * two persons do not share a list of photos. Creators start with show_creator off and others with
 * it on; a config passed in replaces the whole default and is not merged with it.
 */
export const newPerson = (known: Pick<Person, 'nick' | 'email' | 'password'> & Partial<Omit<Person, 'id'>>): Omit<Person, 'id'> => ({
  social: null, is_generated_email: false, is_generated_password: false, awaitsNick: false, nickChanges: 0, invitedBy: null,
  is_drovante: false, verified: false, verification: { requested: null, sent: null, done: null, code: '' },
  drovoteam: false, blocked: false, warned: false, status: 'free', statusHints: { free: 0, offline: 0, ghost: 0 },
  lastSeen: Date.now(), createdAt: Date.now(), timezone: 'Europe/Warsaw', position: null, profile: newProfile(), config: { ...CONFIG_SWITCHES, show_creator: !known.is_drovante },
  awaitsDecision: false, reloadChat: false, languages: [], hashtags: '',
  avatar: null, cover: null, photos: [], coverVideos: [], promo: null, nextPromo: {}, followersElsewhere: 0, ...known,
});

const media = (file: string): string => `/media/${file}`;
const picture = ({ file, thumbnail }: TownPicture): Picture => ({ path: media(file), path_thumbnail: media(thumbnail) });
/**
 * Turns warsaw and citywalk into "#warsaw #citywalk"; no tags give an empty string.
 */
const tagged = (hashtags: string[]): string => hashtags.map(tag => `#${tag}`).join(' ');
/**
 * Makes the English name from the country code, so PL and Warsaw become "Poland, Warsaw" in the
 * profile.
 */
const countries = new Intl.DisplayNames('en', { type: 'region' });

/**
 * Much follows from the place in the list. With 41 people, index 0 joined 5 + 41 * 7 = 292 days
 * ago and index 40 joined 12 days ago. Who is not there was last seen 1 to 56 hours ago: index 2
 * gives 1 + 10 = 11 hours. Drovantes who are there get Infinity, which is later than any real
 * time. A promo counts as new at index 1, 4, 7 and so on.
 */
function seeded(sketch: TownPerson, index: number, newPhotoId: () => number): Person {
  const is_drovante = sketch.role === 'drovante';
  const { promoVideo } = sketch;
  // One a week, the last of them lately.
  const createdAt = Date.now() - (5 + (townPeople.length - index) * 7) * DAY_MS;
  // Stands for all three steps of the verification, so a verified person has them done on the day
  // of joining.
  const joined = new Date(createdAt).toISOString();
  return {
    ...newPerson({
      nick: sketch.nick, email: `${sketch.nick}@drovo.test`, password: demoHash, createdAt, timezone: sketch.timezone,
      is_drovante, verified: sketch.verified, blocked: sketch.nick === 'max',
      verification: { requested: sketch.verified ? joined : null, sent: sketch.verified ? joined : null, done: sketch.verified ? joined : null, code: '' },
      // Clients choose no presence: they are free whenever they are there.
      status: is_drovante ? sketch.status : 'free',
      lastSeen: is_drovante && sketch.status !== 'offline' ? Infinity : Date.now() - (1 + (index * 5) % 60) * HOUR_MS,
      languages: sketch.languages, hashtags: tagged(sketch.hashtags), followersElsewhere: sketch.followers,
      avatar: sketch.avatar && picture(sketch.avatar),
      cover: sketch.cover && media(sketch.cover.file),
      photos: sketch.photos.map(photo => ({ id: newPhotoId(), ...picture(photo), drovante: is_drovante, client: !is_drovante })),
      coverVideos: sketch.coverVideos.map(({ name, width, height }, slot) => ({
        order_position: slot + 1, width, height, path: media(`clips/${name}.mp4`), path_webm: media(`clips/${name}.webm`),
        still: { path: media(`clips/${name}.jpg`), path_thumbnail: media(`clips/${name}.jpg`) },
      })),
      promo: promoVideo && {
        title: promoVideo.title, hash_tags: tagged(promoVideo.hashtags), rotate: 0, width: promoVideo.width, height: promoVideo.height,
        path: media(`clips/${promoVideo.name}.mp4`), path_webm: media(`clips/${promoVideo.name}.webm`),
        cover: media(promoVideo.coverVertical), coverSmall: media(promoVideo.coverHorizontal), coverWhole: media(promoVideo.coverHorizontal),
        isNew: index % 3 === 1,
      },
      profile: newProfile({
        first_name: sketch.firstName, last_name: sketch.lastName, gender: sketch.gender, birth_date: sketch.birthDate,
        price: sketch.hourlyPrice ?? 0, latitude: sketch.latitude, longitude: sketch.longitude,
        location: `${countries.of(sketch.country)}, ${sketch.city}`, location_short: sketch.city,
        [is_drovante ? 'description' : 'description_client']: sketch.description || null,
      }),
    }),
    id: index + 1,
  };
}

/**
 * The id is the place in the list plus one, so moving somebody in townPeople changes ids. Photo
 * ids are drawn in the order of people and then of their photos.
 */
export const seededPeople = (newPhotoId: () => number): Person[] =>
  townPeople.map((sketch, index) => seeded(sketch, index, newPhotoId));

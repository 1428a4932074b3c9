// The signed-in user's own account: what it holds, what may be changed, and how a profile is read by others.
import type { AccountEditorReply, CurrentImagesReply, MyAccountReply, ServerConfig, VerificationPricesReply } from '../../contract/replies.ts';
import { ADULT, CONFIG_SWITCHES, HOURLY_CENTS, UI_LANGUAGES, type UiLanguage } from '../../contract/words.ts';
import { pendingConnection } from '../connections/connections.ts';
import { HELP_TOPICS } from '../help-topics.ts';
import { personAt } from '../server/answers.ts';
import { type Backend, Refused } from '../server/backend.ts';
import { age, type Checks, flag, isEmail, number, oneOf, orNull, pastDate, take, text } from '../server/fields.ts';
import { service } from '../server/service.ts';
import { sitePage } from '../site-pages.ts';
import { say, type Text } from '../texts/texts.ts';
import { allLanguages, interfaceLanguages, languageEntry, spokenLanguage } from '../town/languages.ts';
import { findPlace } from '../town/places.ts';
import { relations } from '../town/relations.ts';
import type { Person, Profile } from '../town/town.ts';
import { acceptInvitation } from '../wallet/invitations.ts';
import { ledger, toCents } from '../wallet/ledger.ts';
import { needsPin } from '../wallet/pin.ts';
import { PRICES } from './verification.ts';

/** Dollars an hour, or none. */
const price = (value: unknown): number | undefined =>
  value === null || value === '' || value === 0 ? 0 : toCents(value) ? number(HOURLY_CENTS.least / 100, HOURLY_CENTS.most / 100)(value) : undefined;

/**
 * A check returns the value to store, or undefined to refuse it. Null is a value like others here:
 * it empties the field.
 */
const PROFILE: Checks<Profile> = {
  first_name: orNull(text(60)),
  last_name: orNull(text(60)),
  gender: oneOf(['male', 'female', 'unisex'] as const),
  // A form sends an emptied date as '', which is stored as null and not refused as a bad date.
  birth_date: value => value === null || value === '' ? null : pastDate(value),
  phone: orNull(text(30)),
  price,
  location: orNull(text(200)),
  geocode: value => value === null ? null : geocode(value),
  description: orNull(text(2000)),
  description_client: orNull(text(2000)),
  info: orNull(text(2000)),
  // Three outcomes: null or '' removes the address, a valid one is kept as typed, and anything
  // else is refused.
  email_paypal: value => value === null || value === '' ? null : isEmail(value) ? value : undefined,
  dark_mode: flag,
  gps_drovante: flag,
  gps_client: flag,
};

/**
 * Keeps five known parts and drops the rest without refusing: { locality: 'Warsaw', route: '',
 * other: 1 } becomes { locality: 'Warsaw' }. Empty, overlong or non-text parts go too, so the
 * result may be {}. Null must be caught by the caller, as `PROFILE` does, because typeof null is
 * 'object' and reading a part from it would throw.
 */
function geocode(value: unknown): Record<string, string> | undefined {
  if (typeof value !== 'object') return undefined;
  const parts = ['country', 'locality', 'sublocality', 'neighborhood', 'route'].map(name => [name, (value as Record<string, unknown>)[name]]);
  return Object.fromEntries(parts.filter(([, part]) => typeof part === 'string' && part && part.length <= 200));
}

/**
 * Switches are checked by the names in `CONFIG_SWITCHES`, so one added there is accepted here as
 * well. The language is checked with them but stored in the profile.
 */
const CONFIG: Checks<Person['config'] & Pick<Profile, 'application_language'>> = {
  ...Object.fromEntries(Object.keys(CONFIG_SWITCHES).map(name => [name, flag])), application_language: oneOf(UI_LANGUAGES),
};

const NOT_ACCEPTED: Text = 'This cannot be saved';
const TOO_YOUNG: Text = 'A Drovo must be at least 18 years old';
const UNKNOWN_CODE: Text = 'Nobody has this code';
const CODE_TAKEN: Text = 'Thank you, the code has been saved';
const WELCOME: Text = 'Hello, [nick]!';
const WELCOME_MORE: Text = 'People with a green frame are here right now. Tap one and call: with $1 in your wallet, the first minute is free.';

/** Location texts name the country first: "Poland, Warsaw, Mokotów". */
function placeOf({ location, geocode }: Profile): Pick<Profile, 'location_short' | 'latitude' | 'longitude'> {
  // "Poland, Warsaw, Mokotów" gives country "Poland" and area "Warsaw"; the district is not used.
  // Without a location the country is ''.
  const [country = '', area] = location?.split(', ') ?? [];
  // The locality that came with the geocode goes before the second part of the text, which may be
  // something other than a city.
  const city = geocode?.['locality'] ?? area;
  // The search wants the city first, the reverse of the stored text: "Warsaw, Poland". A location
  // that is just "Poland" is looked up as the country.
  const place = location ? findPlace(city ? `${city}, ${country}` : country) : null;
  // The coordinates are named even when no place was found, so that assigning the result wipes
  // those of the former place. The `||` turns the '' of a missing location into null.
  return { location_short: (city ?? country) || null, latitude: place?.latitude ?? null, longitude: place?.longitude ?? null };
}

export function ownAccount(backend: Backend): void {
  const { people } = backend;

  // Spread order matters in this reply: a field of `people.ownAccount` replaces one of the same
  // name above it.
  backend.route('GET /my-account/', ({ me, language, device }): MyAccountReply => {
    const user = people.profileRecord(me);
    const pending = pendingConnection(backend, me, device);
    return {
      user,
      languages: user.languages,
      photos: user.photos,
      wallet: ledger(backend.town).wallet(me.id),
      ...service(backend.town),
      abuseShow: me.warned,
      warningShow: false,
      pendingConnection: pending,
      pendingConnectionStatus: !!pending,
      notificationCounter: 0,
      promoCoinCounter: 0,
      fastMessageCounter: 0,
      welcome_info: me.is_drovante ? null : { content: say(language, WELCOME), subcontent: say(language, WELCOME_MORE) },
      ...people.ownAccount(me),
    };
  });

  backend.route('GET /user/profile/', ({ me }) => ({ user: people.profileRecord(me) }));
  backend.route('GET /user/profile/check', () => ({}));
  backend.route('GET /user/profile/:id', ({ me, params }) => ({ user: people.userRecord(me, personAt(backend, params['id'])) }));
  backend.route('GET /user/profile/current-image/:id', ({ me, params }): CurrentImagesReply => {
    // Goes through the same record as the full profile, so the pictures are those this viewer
    // would get there, and the other fields stay behind.
    const { promo, path_promo, path_promo_video, path_promo_video_webm, path_promo_small, path, path_thumbnail, push_image } =
      people.userRecord(me, personAt(backend, params['id']));
    return { promo, path_promo, path_promo_video, path_promo_video_webm, path_promo_small, path, path_thumbnail, push_image };
  });

  // Shared by the editor and the config route. It puts the language back beside the switches,
  // though it is kept in the profile.
  const config = (me: Person): ServerConfig => ({
    ...me.config,
    application_language: me.profile.application_language,
    is_generated_email: me.is_generated_email,
    is_generated_password: me.is_generated_password,
  });

  backend.route('GET /user/profile/edit', ({ me }): AccountEditorReply => {
    const {
      photos = [], videos = [], languages = [], verification_request_at, verification_done_at, path_cover, rating_value = 0, picture_size,
      is_from_social_media, tags, description, description_client, status, status_title, last_login_at, path_promo_video, path_promo_video_webm,
    } = people.profileRecord(me);
    // Renamed because `path` means the cover in this reply; the avatar goes out as `profile_path`,
    // and its thumbnail under two names.
    const { path: profile_path, path_thumbnail } = people.avatar(me);
    return {
      config: { ...config(me), languages, verification_request_at, verification_done_at },
      path: path_cover, profile_path, path_thumbnail, profile_path_thumbnail: path_thumbnail, picture_size,
      photos, videos, blocked: relations(backend.town).blockedBy(me.id), value: rating_value, wallet: { value: ledger(backend.town).wallet(me.id).value },
      is_from_social_media, tags, description, description_client, status, status_title, last_login_at, path_promo_video, path_promo_video_webm,
    };
  });

  /** Whole records come back with fields that are not theirs to change: only those of `PROFILE` are taken over. */
  backend.route('PUT /user/profile/', ({ me, token, body, language }) => {
    // One refused field stops the whole save: everything that can throw here comes before the
    // first change to the person.
    const { taken: fields, refused } = take(body, PROFILE);
    if (refused.length) {
      const message = say(language, NOT_ACCEPTED);
      throw new Refused({ status: 'validation', message, errors: Object.fromEntries(refused.map(name => [name, message])) });
    }
    // Undefined means not sent, null means emptied. With `??` an emptied date would be judged by
    // the old one, and a Drovo could remove it unnoticed.
    const birthDate = fields.birth_date === undefined ? me.profile.birth_date : fields.birth_date;
    // Where the backend knows the creator's steps, the role in the body is ignored and publishing
    // is what grants it. Otherwise a role that is sent decides, and a missing one leaves things as
    // they are.
    const is_drovante = (backend.additions.knows('whole steps of the creator') ? undefined : flag(body['is_drovante'])) ?? me.is_drovante;
    if (is_drovante && age(birthDate) < ADULT) {
      const message = say(language, TOO_YOUNG);
      throw new Refused({ status: 'validation', message, errors: { birth_date: message } });
    }
    // Compared with the stored address because whole records come back: saving an unchanged one
    // asks for no PIN. It stands before the assignment, so a refusal thrown here leaves the
    // profile untouched.
    if (fields.email_paypal !== undefined && fields.email_paypal !== me.profile.email_paypal) needsPin(backend, token);
    // Has to be worked out before the assignment below, which overwrites the old location.
    // `placeOf` has to run after it, since it reads the new location and geocode.
    const moved = fields.location !== undefined && fields.location !== me.profile.location;
    Object.assign(me.profile, fields);
    if (is_drovante !== me.is_drovante) people.setRole(me, is_drovante);
    if (moved) Object.assign(me.profile, placeOf(me.profile));
    // Comes last, so a code that nobody has changes the message and not what was saved.
    return { msg: inviteCode(me, body['afiliate'], language) };
  });

  /** Whoever invited a user is named once. Answers the text to show. */
  function inviteCode(me: Person, code: unknown, language: UiLanguage): string {
    // No code, a blank one, or an inviter already on record gives an empty text: there is nothing
    // to tell the user.
    if (me.invitedBy !== null || typeof code !== 'string' || !code.trim()) return '';
    const inviter = backend.town.byNick(code.trim());
    // One's own nick is answered like an unknown one, so nobody becomes their own inviter.
    if (!inviter || inviter === me) return say(language, UNKNOWN_CODE);
    acceptInvitation(backend, me, inviter);
    return say(language, CODE_TAKEN);
  }

  backend.route('GET /user/profile/affiliates', ({ me }) => ({ counter: backend.town.invitedBy(me.id) }));

  backend.route('GET /user/config/', ({ me }) => ({ email: me.email, config: config(me) }));
  backend.route('PUT /user/config/', ({ me, body }) => {
    // The language is split off here because it belongs to the profile; the rest goes into the
    // config as it is.
    const { taken: { application_language, ...switches }, refused } = take(body, CONFIG);
    if (refused.length) throw new Refused({ status: 'validation' });
    Object.assign(me.config, switches);
    // A request without a language must not overwrite the stored one with undefined.
    if (application_language) me.profile.application_language = application_language;
  });

  // Steps of the account that are taken once

  backend.route('POST /user/profile/decision', ({ me }) => {
    // Setting a flag that is set already changes nothing, so this step and the two after it can be
    // sent again.
    me.awaitsDecision = false;
  });
  backend.route('POST /user/profile/agree-abuse', ({ me }) => {
    me.warned = false;
  });
  backend.route('POST /chat/reloaded', ({ me }) => {
    me.reloadChat = false;
  });
  backend.route('POST /user/profile/publish', ({ me, language }) => {
    if (age(me.profile.birth_date) < ADULT) throw new Refused({ status: 'validation', message: say(language, TOO_YOUNG) });
    // Publishing twice is no error. The age is still checked first, also for somebody who is a
    // Drovo already.
    if (me.is_drovante) return;
    // Without this addition the role is changed by saving the profile, and this route refuses.
    if (!backend.additions.knows('whole steps of the creator')) throw new Refused({ status: 'error' });
    people.setRole(me, true);
  });
  // What was entered has been saved by then.
  backend.route('POST /user/profile/draft', ({ me }) => {
    // Stores nothing: it confirms a draft, which somebody already published can't have.
    if (me.is_drovante) throw new Refused({ status: 'error' });
  });

  // Languages and hashtags

  backend.publicRoute('GET /language/app', () => ({ languages: interfaceLanguages() }));
  backend.route('GET /language/', ({ me }) => ({ languages: allLanguages(me) }));
  backend.route('GET /user/language/', ({ me }) => ({ languages: me.languages.map(languageEntry) }));
  backend.route('GET /user/language/:id', ({ params }) => ({ languages: personAt(backend, params['id']).languages.map(languageEntry) }));
  backend.route('POST /user/language/', ({ me, body }) => {
    // Anything but a list becomes [undefined], so it fails the same test as an unknown language.
    // An empty list passes and clears the languages.
    const codes = Array.isArray(body['languages']) ? body['languages'].map(spokenLanguage) : [undefined];
    if (codes.includes(undefined)) throw new Refused({ status: 'validation' });
    // Drops repeats and keeps the order of first mention: pl, en, pl becomes pl, en.
    me.languages = [...new Set(codes as string[])];
  });

  // All hashtags are one string, sent as a list of one, or an empty list when there are none.
  backend.route('GET /user/tag/', ({ me }) => ({ tags: me.hashtags ? [me.hashtags] : [] }));
  backend.route('GET /user/tag/:id', ({ params }) => {
    const { hashtags } = personAt(backend, params['id']);
    return { tags: hashtags ? [hashtags] : [] };
  });
  backend.route('POST /user/tag/', ({ me, body }) => {
    // Reads the first entry alone. An empty list falls back to '' and clears the hashtags, while a
    // body without a list gives null, which that default doesn't replace.
    const [tags = ''] = Array.isArray(body['tags']) ? body['tags'] as unknown[] : [null];
    const checked = text(1000)(tags);
    if (checked === undefined) throw new Refused({ status: 'validation' });
    // Trimmed after the check, so spaces at the ends count towards the 1000 characters.
    me.hashtags = checked.trim();
  });

  // No push service is reached from here: a browser hears its pushes through the socket, so no device id is kept.
  backend.route('PUT /user/profile/fcm', () => ({}));
  backend.route('POST /push/clear-token', () => ({}));
  // Counted by the real service; here the report is only checked.
  backend.route('POST /user/activity/', ({ body }) => {
    // An empty action is refused as well, since '' is falsy.
    if (!text(100)(body['action'])) throw new Refused({ status: 'validation' });
  });

  // What everybody may read

  backend.publicRoute('GET /site/:id', ({ params, language }) => {
    const site = sitePage(Number(params['id']), language);
    if (!site) throw new Refused({ status: 'error' });
    return { site };
  });
  backend.route('GET /help-centre/', ({ language }) =>
    ({ help_centres: HELP_TOPICS.map(({ title, content }) => ({ title: say(language, title), content: say(language, content) })) }));
  backend.publicRoute('GET /version-number', () => ({ version: service(backend.town).version }));
  // The prices are numbers in `PRICES` and go out as text.
  backend.route('GET /configuration/verification', (): VerificationPricesReply =>
    ({ price_verification: `${PRICES.price_verification}`, price_sticker: `${PRICES.price_sticker}` }));
}

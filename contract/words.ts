// The fixed words that the app and the backend share, and the rules that both keep.

/** The interface languages, in the order in which the app offers them. */
export const UI_LANGUAGES = [
  'pl', 'en', 'fr', 'hr', 'es', 'la', 'gb', 'pt', 'fi', 'id', 'lt', 'lv', 'ru',
  'sv', 'tr', 'it', 'uk', 'hi', 'sq', 'ar', 'hu', 'ko', 'zh', 'hk', 'de',
] as const;
export type UiLanguage = (typeof UI_LANGUAGES)[number];

/** Codes that are no language tags: Latin American Spanish, British English, Cantonese. */
const TAGS: Partial<Record<UiLanguage, string>> = { la: 'es-419', gb: 'en-GB', hk: 'zh-HK' };
/** What `lang` and Intl take. */
export const languageTag = (language: UiLanguage): string => TAGS[language] ?? language;
/** By code or by tag; any other text stands for English. */
export const asLanguage = (name: unknown): UiLanguage => UI_LANGUAGES.find(code => code === name || languageTag(code) === name) ?? 'en';

export const RTL_LANGUAGES: readonly UiLanguage[] = ['ar'];

/** What a user may choose to be. "online" is the older word for "free": read everywhere, never sent. */
export type Presence = 'free' | 'online' | 'offline' | 'ghost';
/** What others see: "taken" during a call or a job; "ghost" is drawn like "offline". */
export type ShownPresence = Presence | 'taken';
/** Accounts may still hold the older word. */
export const presenceWord = <T extends ShownPresence | undefined>(word: T) => word === 'online' ? 'free' : word;

export type ConnectionType = 'video' | 'location';
export type Gender = 'male' | 'female' | 'unisex';

/** Every device of one user is in this socket room. */
export const ownRoom = (userId: number | string): string => `global_${Number(userId)}`;

/** The socket room of a chat or a call between two users. */
export function pairRoom(a: number | string, b: number | string): string {
  const [first, second] = [Number(a), Number(b)].sort((x, y) => x - y);
  return `${first}_${second}`;
}

/** The first seconds of a video connection are free of charge. */
export const FREE_SECONDS = 60;

/** A connection starts only with so much in the client's wallet, and while it is free nothing of it can be spent. */
export const LEAST_CONNECTION_CENTS = 100;

// The least that moves, in cents: into the wallet, out of it to its owner, and to somebody else, also as a tip.
export const LEAST_TOP_UP_CENTS = 500;
export const LEAST_PAYOUT_CENTS = 5_000;
export const LEAST_GIFT_CENTS = 10;

/** Whoever has paid less for a connection leaves neither tip nor stars. */
export const LEAST_RATED_CENTS = 10;

/** Full years: nobody younger is a Drovante. */
export const ADULT = 18;

/** What a Drovante may ask for an hour, in cents: a minute costs whole ones. */
export const HOURLY_CENTS = { least: 120, most: 99_960, step: 60 } as const;
/** What a client may offer for one. */
export const MOST_OFFERED_CENTS = 9_999_999;

/** Amounts come and go in dollars and are compared in cents. */
export const inCents = (dollars: number | string | null | undefined): number => Math.round(Number(dollars ?? 0) * 100);

/**
 * What so many paid seconds cost, in whole cents. The clock on the screen and the bill read the same. The price is in dollars:
 * counted from its cents, some halves would round the other way.
 */
export const priceInCents = (paidSeconds: number, hourlyPrice: number): number => Math.round(paidSeconds * hourlyPrice / 36);

/** What the card provider's stand-in knows; no other number is ever asked for. */
export const TEST_CARDS = { accepted: '4242 4242 4242 4242', declined: '4000 0000 0000 0002' } as const;

/** The switches of a user's configuration, as a new account has them. */
export const CONFIG_SWITCHES = {
  push: true, push_favourite_added: true, push_cash_transfer: true, push_new_promo_story: true, push_status_online: true,
  push_new_map_position: true, push_reaction: true, led: true, wake_screen: true, vibrate: true, ring_call: true, ring_message: true,
  autosave: false, autoremove: false, localization: true,
  /** The Drovante creator opens by itself until it is finished. */
  show_creator: true,
  /** The look of the app follows the profile's. */
  dark_mode: false,
};
export type ConfigSwitch = keyof typeof CONFIG_SWITCHES;

/** Characters of a nick. */
export const SHORTEST_NICK = 3;
export const LONGEST_NICK = 30;

/** Each of the two galleries of an account, the client's and the Drovante's, holds so many photos. */
export const MOST_PHOTOS = 12;

/** Characters of a chat message. */
export const LONGEST_MESSAGE = 10_000;

/** Characters of what stands on a promo video. */
export const LONGEST_PROMO_TITLE = 40;
export const LONGEST_PROMO_TAGS = 100;

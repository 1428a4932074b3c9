// What the REST server answers, by room. Most replies are their data alone; see `Reply` for those
// that say how it went, and for the words of a refusal.
import type {
  BlockEntry, CoverVideoEntry, LanguageEntry, LastSeen, NotificationRecord, OwnAccount, PendingConnection, PhotoEntry,
  ProfileRecord, PromoStory, Reply, SearchParams, TransactionRecord, UserRecord, UserSummary, WalletEntry, WalletRecord,
} from './records.ts';
import type { ConfigSwitch, Gender, Presence, ShownPresence, UiLanguage } from './words.ts';

// Own account

export interface MyAccountReply extends Pick<OwnAccount,
  | 'languages' | 'photos' | 'wallet' | 'version' | 'technicalBreak' | 'abuseShow' | 'warningShow'
  | 'pendingConnection' | 'pendingConnectionStatus'> {
  user: ProfileRecord;
  notificationCounter: number;
  promoCoinCounter: number;
  fastMessageCounter: number;
  welcome_info: WelcomeInfo | null;
}

/** The greeting of clients on the start page. "[nick]" stands for the reader's own nick. */
export interface WelcomeInfo { content: string; subcontent: string }

/** The two sides of an account, each with its own gallery and languages. */
export type AccountSide = 'drovante' | 'client';

/** What the account editors start from. */
export interface AccountEditorReply extends Pick<ProfileRecord,
  | 'profile_path' | 'profile_path_thumbnail' | 'path_thumbnail' | 'picture_size' | 'is_from_social_media' | 'tags' | 'description'
  | 'description_client' | 'status' | 'status_title' | 'last_login_at' | 'path_promo_video' | 'path_promo_video_webm'> {
  config: ServerConfig & Pick<ProfileRecord, 'languages' | 'verification_request_at' | 'verification_done_at'>;
  /** Cover image. */
  path?: string | null;
  videos: CoverVideoEntry[];
  blocked: unknown[];
  photos: PhotoEntry[];
  wallet: Pick<WalletRecord, 'value'>;
  /** The average rating. */
  value: number;
}

/** The part of the user's configuration that the server keeps. */
export interface ServerConfig extends Record<ConfigSwitch, boolean> {
  application_language: UiLanguage;
  is_generated_email: boolean;
  is_generated_password: boolean;
}

export interface PictureReply extends Reply {
  path: string | null;
  path_thumbnail: string | null;
  picture_size: number | null;
}

export interface PromoImagesReply {
  path_promo: string | null;
  path_promo_small: string | null;
  path_promo_clear: string | null;
}

export type CurrentImagesReply = Pick<UserRecord,
  'promo' | 'path_promo' | 'path_promo_video' | 'path_promo_video_webm' | 'path_promo_small' | 'path' | 'path_thumbnail' | 'push_image'>;

/** The promo video's data. New covers are data addresses; others come back as they were. */
export interface PromoVideoData {
  title: string;
  hash_tags: string;
  /** Degrees. */
  rotate: number;
  width: number;
  height: number;
  coverVertical: string | null;
  coverHorizontal: string | null;
  horizontalImageChanged: boolean;
  coverOriginal?: string;
}

export interface VerificationPricesReply {
  price_sticker: number | string;
  price_verification: number | string;
}

/** The address to which the verification code is sent, and what is ordered with it. */
export interface VerificationForm {
  /** Ours: names the order, however often it is sent. */
  token?: string;
  country?: string;
  state?: string;
  city?: string;
  street?: string;
  home_number?: string;
  zip?: string;
  name?: string;
  last_name?: string;
  /** Stickers ordered, and the total in dollars. */
  drovoStickerCounter?: number;
  stickersSumValue?: number;
}

// Accounts

/** A provider account with what the provider's sign-in handed out to prove it. */
export interface SocialProof {
  method: 'google' | 'facebook';
  /** The provider's id of the user. */
  userId: string;
  /** Facebook's access token or Google's id token. */
  proof: string;
}

export interface Registration {
  afiliate?: string;
  device_language?: string;
  fcm_token?: string | null;
  user: {
    email: string;
    password: string;
    firstName?: string;
    lastName?: string;
    /** Empty while none is chosen. */
    gender?: Gender | '';
    /** Accepted. */
    terms: 1;
    nick: string;
  };
  languages?: unknown[];
  application_language: UiLanguage;
}

export interface SocialRegistration extends SocialProof {
  username: string;
  email?: string;
  application_language: UiLanguage;
  device_language?: string;
  fcm_token?: string | null;
}

/** `errors.blocked` marks a blocked account. */
export interface RegistrationReply extends Reply {
  token?: string;
  id?: number;
}

export interface SignInReply extends RegistrationReply {
  profile?: ProfileRecord;
  application_language?: UiLanguage | null;
  dark_mode?: boolean | null;
}

/** `error` "blocked" marks a blocked account. */
export interface SocialReply extends SignInReply {
  new_account?: boolean;
  /** The new account, with the nick that the server proposes. */
  user?: ProfileRecord;
}

/** What an app says about its device before anybody has signed in. */
export interface DeviceAnnouncement {
  fcm_token: string | null;
  /** Version of the web view that the app runs in. */
  cordova?: string;
  model?: string;
  platform: string | null;
  device_id: string | null;
  /** Version of the operating system. */
  version?: string;
  manufacturer?: string;
  language: string;
  app_version: string;
}

// Finding people

export interface UsersReply { users: UserRecord[]; counter: number }

/** `errors.location`: the place was not found. */
export interface SearchReply extends Reply, UsersReply {
  /** How many of them are active now. */
  counter_active: number;
}

export interface HotSearch extends SearchParams { display_title: string }
export interface HotSearchReply extends SearchReply { search: HotSearch }

export interface PlaceReply { lat: number | string | null; lng: number | string | null; is_country: boolean }
/** A part of a place as map services name it: its "locality", its "country". */
export interface AddressComponent { long_name: string; types: string[] }
export interface PlacesReply { results: { address_components: AddressComponent[] }[] }
export interface PositionReply {
  latitude: number | null;
  longitude: number | null;
  location?: string | null;
  /** The end of the own presence window, "YYYY-MM-DD HH:mm:ss" on the clock of the device that has set it. */
  valid_until_with_user_timezone?: string | null;
  /** Ours: that device's time zone. */
  timezone?: string | null;
}

/** The corners of the visible map, north-east and south-west. */
export interface MapBounds { lat0: number; lng0: number; lat1: number; lng1: number }
export interface MapMarker {
  latitude: number;
  longitude: number;
  /** `owner` marks the signed-in user, `active_gps` a live position: others stand at the place of their profile. */
  user: UserRecord & { owner?: boolean; active_gps?: boolean };
  /** The pin's title. */
  0: string;
}

export interface OwnPosition {
  latitude: number;
  longitude: number;
  /** Name of the device's time zone. */
  timezone: string;
  /** When the position leaves the map, "YYYY-MM-DD HH:mm:ss" in Warsaw and on the device. */
  valid_until: string;
  valid_until_with_user_timezone: string;
}

/** For which news of a followed user a push arrives. */
export interface FollowPushSettings {
  push_new_promo_story: boolean;
  push_status_online: boolean;
  push_new_map_position: boolean;
}

export interface ReportSubject { id: number; title: string; translations: { title: string }[] }

export interface PresenceReply {
  status: Presence;
  status_title: ShownPresence;
  active_now: boolean;
  last_login_at: LastSeen;
  /** One of the two users blocked the other. */
  blocked: boolean;
  /** What the asker can spend, in dollars. */
  my_wallet: number;
  /** Ours: what a connection costs now, in dollars an hour. Elsewhere what was shown holds. */
  price?: number;
  my_profile_status: ShownPresence;
  /** The user is being called already. */
  pending_incoming_connection: boolean;
}

export type BlockedReply = BlockEntry[];

// Connections and money

export interface InPersonReply extends Reply {
  /** The device of the Drovante that will ring. All of them do when it is missing. */
  uuid?: string;
  /** Ours: names the request that may follow. */
  connection?: string;
}

export interface PendingReply {
  /** A connection to the asker is pending. */
  status: boolean;
  connection?: PendingConnection | null;
  user?: UserSummary | null;
}

export interface LatestTransactionReply {
  /** Null, or the word, while a connection runs and until it is booked. While one rings at the asker, it is still the last one's. */
  transaction: TransactionRecord | 'null' | null;
  /** The one that runs or rings, or else the last. */
  connection?: { hourly_price: number } | null;
  wallet?: WalletRecord;
}

export interface SavedVideo extends Pick<TransactionRecord, 'sender' | 'value' | 'connection_time'> {
  /** The other one of the call. Of somebody who is gone, only the summary is left. */
  user: UserSummary & { location?: string | null; is_my_favourite?: boolean };
  video: string;
  created_at: string;
}

export interface CardSession { id: string; payment_intent: string }

export interface WalletSummary {
  wallet: WalletRecord;
  /** For so many days the promotional money can still be spent. */
  days: number;
  show_bonus_5: boolean;
  /** What the own referral code has earned, and how often it was used. */
  affiliate_cash?: number | null;
  affiliate_counter?: number | null;
}

/** "validation": so much can't be paid out now. `errors` is the reason, ready to show. */
export interface PayoutReply { status?: string; errors?: string }

/** Whether so much can be added today. */
export interface TopUpReply extends Reply {
  /** A payment is credited a single time, however often the app tells of it. Of the local backend alone. */
  is_credited_once?: boolean;
}

/** What a payment provider answers once it has drawn money, or has not. */
export interface Capture {
  id: string;
  /** "COMPLETED": the money was drawn. */
  status: string;
}

/** What became of money that was sent under a token. Not booked: it never will be, the token is void. Of the local backend alone. */
export interface TransferOutcome extends Reply {
  booked: boolean;
}

/** A top-up that is not settled yet; "error": it was rejected. */
export interface PendingPayment {
  id: number;
  status: string;
  /** Ready to show. */
  created_at: string;
  amount: number | string;
}

export interface RankingReply {
  wallet_response: { wallet: WalletRecord };
  promo_coin_response: PromoCoinPage;
  ranking_response: RankingSummary;
  fast_message_response: FastNews[];
  /** The last entry is shown first. */
  months_years_response: EarningsMonth[];
}

export interface RankingSummary {
  /** The rating is known. */
  loaded: boolean;
  /** 0 to 6, with any decimals. */
  rating: number;
  rated_connections: number;
  stars6: number;
  all_connections: number;
}

export interface EarningsMonth {
  /** "01" to "12" */
  month: string;
  year: number;
  current_year: boolean;
}

export interface MonthEarnings {
  current_week: string;
  chart: { sum: number; weeks: { label: string; value: number }[] };
  transactions: WalletEntry[];
}

/** Dollars earned in a week, by source. */
export interface WeekSummary {
  sum_total: number;
  sum_drovante_video: number;
  sum_drovante_person: number;
  sum_tip: number;
  sum_send_cash?: number;
  sum_affiliate: number;
  sum_provision: number;
  sum_promo_coin: number;
}

export interface PromoCoinPage {
  /** 20 to a full page. */
  promo_coins: PromoCoin[];
  sum_promo_coins: number;
  was_read: boolean;
}

export interface PromoCoin {
  value: number;
  ago: string;
  promo_coin_object: { title: string; color: string | null; path: string | null };
}

// News and notifications

export interface FastNews {
  id: number;
  is_read: boolean;
  fast_message_object: {
    /** Id of the message itself, as pushes carry it. */
    id: number;
    title: string;
    subtitle: string;
    /** Icon. */
    path: string | null;
    /** HTML: goes through a sanitiser. */
    content: string;
    /** Reference of the video that belongs to it. */
    youtube: string | null;
    video_orientation: 'vertical' | 'horizontal' | null;
  };
}

export interface CounterReply { counter: number }
export interface NotificationsReply<T = NotificationRecord> { notifications: T[] }

// Promo stories and sharing

export interface OwnPromoStory extends PromoStory { file_name: string }

/** Votes on the own stories. */
export interface StoryVotesReply {
  counter: number | string;
  counter_new: number | string;
  last_vote_date: string | null;
  story: PromoStory | null;
}

/** What one user gave to the own stories. */
export interface PromoStoryReaction {
  user: UserRecord;
  counter: number;
  /** When the latest came, ready to show. */
  last_date: string;
  /** A ready-made reply may still be sent. */
  can_reply: boolean;
  /** Ready-made replies sent so far. */
  answer_counter: number;
  is_new: boolean;
}

export interface ShareReply { url: string }
export interface ShareVideoReply {
  state: string;
  url?: string;
  /** The server has to render the video first. */
  doProcessing?: boolean;
}

/** `content` is HTML: it goes through a sanitiser. */
export interface HelpTopic { title: string; content: string }
export interface PageReply { site: { title: string; content: string } }

/** A list of entries of the spoken languages, as the profile carries it. */
export interface LanguagesReply { languages: LanguageEntry[] }

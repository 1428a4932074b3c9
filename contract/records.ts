// The records that the REST server, the socket channel and the local database hand around.
// Wire names are snake case and stay as they are. Records are open: readers tolerate missing fields.
import type { ConnectionType, Gender, Presence, ShownPresence, UiLanguage } from './words.ts';

/** How a request went. Most replies carry only data: see `refuses`. `message` and the texts in `errors` are ready to show. */
export interface Reply {
  status?: string;
  message?: string;
  /** The item that was refused: "nick", "affiliate" or "blocked". Ours: "pin", "proof", "money" and "used". */
  error?: string;
  errors?: Record<string, string | string[]>;
}

/** What a `status` can say besides a refusal: that it is done, or how somebody is seen now. */
const NO_REFUSALS = ['', 'ok', 'ready', 'free', 'online', 'offline', 'ghost', 'taken'];

/** A refusal says so; whatever else comes is a yes, nothing at all too. A `status` that is true or false is data. */
export const refuses = (reply: Reply | null | undefined): boolean =>
  !!reply && ((typeof reply.status === 'string' && !NO_REFUSALS.includes(reply.status))
    || !!reply.error || !!Object.keys(reply.errors ?? {}).length);

/** How long ago somebody was seen; `title` is a dictionary key, empty when unknown. */
export interface LastSeen {
  title: '' | 'secondsAgo' | 'minAgo' | 'hoursAgo' | 'dayAgo' | 'monthAgo';
  value: number;
}

export interface LanguageEntry {
  id: number;
  title: string;
  short_name: string;
  /** Offered in the language editor. */
  is_user_language?: boolean;
  /** Listed under the suggested languages, or under the others. */
  recommended?: boolean;
  other?: boolean;
  /** Chosen from the start. */
  selected?: boolean;
}

export interface PhotoEntry {
  id: number;
  path: string;
  path_thumbnail: string;
  /** Belongs to the Drovante gallery. */
  drovante: boolean;
  /** Belongs to the client gallery. */
  client: boolean;
}

export interface CoverVideoEntry {
  /** Slot 1, 2 or 3. */
  order_position: number;
  /** An entry without `image.path` is an empty slot. */
  image: { path: string | null; path_thumbnail: string | null };
  video: { path: string | null; path_webm: string | null; width: number; height: number; order_position: number };
}

export interface PromoVideoInfo {
  title?: string | null;
  hash_tags?: string | null;
  /** Degrees. */
  rotate: number;
  width: number;
  height: number;
}

export interface PresenceFields {
  status: Presence;
  status_title: ShownPresence;
  active_now: boolean;
  last_login_at: LastSeen;
}

/** A user reduced to what a row or a notice shows. */
export interface UserSummary extends Partial<PresenceFields> {
  id: number;
  nick: string;
  path_thumbnail: string | null;
  verified: boolean;
}

/** The card-level fields of another user, as every listing carries them. */
export interface UserCard extends PresenceFields {
  id: number;
  nick: string;
  first_name: string | null;
  last_name: string | null;
  is_drovante: boolean;
  verified: boolean;
  drovoteam: boolean;
  /** The whole portrait. Only the full profile is sure to have it. */
  path?: string | null;
  path_thumbnail: string | null;
  /** Dollars a minute: the hourly price divided by 60. Nobody needs to have one. */
  price_per_minute?: number;
  location_short: string | null;
  languages: LanguageEntry[];
  is_in_my_favourite: boolean;
  path_promo: string | null;
  path_promo_small: string | null;
  path_promo_video: string | null;
  path_promo_video_webm: string | null;
  user_promo_video_width: number;
  user_promo_video_height: number;
  promo?: PromoVideoInfo | null;
  new_promo: boolean;
  /** Stories that the signed-in user has not watched; above 0 the avatar is ringed. */
  is_unwatched_promo_story: number;
}

/** Another user: card-level fields always, the rest once the full profile was loaded. */
export interface UserRecord extends UserCard {
  /** Also of who was searched for. */
  latitude?: number | null;
  longitude?: number | null;
  gender?: Gender;
  push_image?: string | null;
  has_avatar?: boolean;
  /** Dollars an hour. */
  price?: number;
  location?: string | null;
  /** Display text computed on this device; null when no in-person job with this user is possible. */
  distance?: string | null;
  distance_meters?: number | null;
  user_tags?: (string | { title: string })[];
  description?: string | null;
  description_client?: string | null;
  rating?: number;
  rating_value?: number;
  rating_counter?: number;
  followers?: number;
  photos?: PhotoEntry[];
  videos?: CoverVideoEntry[];
  path_cover?: string | null;
  path_cover_video?: string | null;
  /** Degrees. */
  user_promo_rotate?: number;
  counter_promo_stories?: number;
  hidden_by_abuse_content?: boolean;
  order_position?: number;

  // Set on this device only.
  /** The full profile has been merged into this card. */
  was_loaded?: boolean;
  /** Something may be new since then: the profile is read again. */
  may_be_old?: boolean;
  /** "make-deal": a price offer accepted in the chat starts the call. */
  source?: string;
  /** The agreed hourly price of such an offer. */
  drovantion_price?: number;
}

export interface WalletRecord {
  value: number;
  value_promo: number | null;
}

/** The signed-in user's own account. */
export interface ProfileRecord extends Partial<UserRecord> {
  id: number;
  nick: string;
  email: string;
  phone: string | null;
  /** "YYYY-MM-DD" */
  birth_date: string | null;
  application_language: UiLanguage;
  dark_mode?: boolean;
  email_paypal: string | null;
  afiliate: string | null;
  info: string | null;
  /** The first element holds the hashtag text. */
  tags?: string[] | null;
  /** Above 0: an avatar exists. */
  picture_size: number | null;
  /** `path` and `path_thumbnail`, as the requests of the account's editors name them. */
  profile_path?: string | null;
  profile_path_thumbnail?: string | null;
  is_from_social_media: boolean;
  verification_request_at: string | null;
  verification_send_at: string | null;
  verification_done_at: string | null;
  /** How often the hint of each own status was shown (twice at most). */
  status_free: number;
  status_offline: number;
  status_ghost: number;
  gps_drovante: boolean;
  gps_client: boolean;
  /** The stored chat list is to be rebuilt. */
  reload_chat: boolean;
  /** The choice between client and Drovante on the own account page has not been made yet. */
  account_first_enter_decision?: boolean;
  /** The parts of the location as the map service names them. */
  geocode?: Record<string, string> | null;
}

export interface PendingConnection {
  type: ConnectionType;
  caller: UserSummary;
  /** A job that was agreed on in the chat. */
  /** Ours. */
  from_make_deal?: boolean;
}

/** The own account as the app holds it: the profile with the rest of the "/my-account/" reply. */
export interface OwnAccount extends ProfileRecord {
  wallet?: WalletRecord;
  /** The current app version, "major.minor.patch". */
  version?: string;
  technicalBreak?: boolean;
  abuseShow?: boolean;
  warningShow?: boolean;
  pendingConnection?: PendingConnection | null;
  pendingConnectionStatus?: boolean;
}

export interface TransactionRecord {
  id: number;
  /** Dollars charged for the connection. */
  value: number;
  /** "hh:mm:ss" */
  connection_time: string;
  tip: number | null;
  rating: { value: number } | null;
  /** The paying party. */
  sender: UserSummary;
  user: UserSummary;
  promo_coin: number | null;
}

/** A line of the wallet's history: a paid connection, or money that moved for another reason. */
export interface WalletEntry extends TransactionRecord {
  is_from_transaction: boolean | 0 | 1;
  connection_type: 'payment-video' | 'payment-location' | null;
  is_from_verification?: boolean;
  is_from_bonus5_dollar?: boolean;
  /** A gift that the reader sent, or received; its two parties follow. */
  is_send_cash?: 0 | 1;
  is_receive_cash?: 0 | 1;
  cash_sender?: UserSummary;
  cash_receiver?: UserSummary;
  /** Of a payout: "completed", or another word while it is on its way. */
  payout_status?: string | null;
  /** Of a payout: what arrives, and what its operator keeps. */
  original_value?: number;
  paypal_provision?: number;
  /** What the makers of the app keep of the price, and of the tip. */
  provision_value?: number | null;
  tip_provision_value?: number | null;
  /** Ready to show. */
  ago: string;
}

export type NotificationType =
  | 'connection-cancel' | 'status-online' | 'promo-video' | 'profile-picture'
  | 'payment-video' | 'payment-location' | 'favourite-add' | 'favourite-remove';

export interface NotificationRecord {
  type: NotificationType;
  user: UserSummary;
  sender: UserSummary;
  /** Grows with time; newer entries have larger tokens. */
  time_token: number;
  was_read: boolean;
  was_read_by_sender: boolean;
  connection_type?: ConnectionType;
  connection_canceled_by: UserSummary | null;
  transaction_history: Pick<TransactionRecord, 'id' | 'connection_time' | 'value' | 'tip' | 'rating' | 'sender'> | null;
  /** Dollars paid for the connection. */
  price?: number;
  ago: string;
}

export interface ConnectionRecord extends NotificationRecord {
  /** Set on this device only. */
  connection_canceled_was_read?: boolean;
}

export interface PromoStory {
  id: number;
  content_type: 'photo' | 'video';
  path: string;
  path_little: string;
  path_thumb: string;
  path_original: string;
  rotate: number;
  width: number;
  height: number;
  is_processing: boolean;
  watched: boolean;
  vote_counter: number;
  watch_counter: number;
  voted: boolean;
}

export interface PromoStoryGroup {
  user: UserRecord;
  stories: PromoStory[];
  watched: boolean;
}

/** The five prepared reply texts, as far as they are written. */
export type FastReply = Record<`content${1 | 2 | 3 | 4 | 5}`, string | null>;

/** The server's own history answers flags as "0" and "1". */
export type SearchFlag = boolean | '0' | '1';

export interface SearchParams {
  gender?: '' | 'male' | 'female' | 'all' | null;
  age_from?: string | number | null;
  age_to?: string | number | null;
  active?: SearchFlag | null;
  active_language?: SearchFlag | null;
  city?: string | null;
  /** Kilometres around `latitude` and `longitude`; empty or "-" when open. */
  distance?: string | number | null;
  price_from?: number | null;
  price_to?: number | null;
  content?: string | null;
  who?: string | null;
  limit?: number | null;
  page?: number | null;
  save?: 'on' | 'off' | null;
  type?: string | null;
  source?: string | null;
  by_avatar?: SearchFlag | null;
  by_verified?: SearchFlag | null;
  by_promo_story?: SearchFlag | null;
  by_active?: SearchFlag | null;
  by_active_now?: SearchFlag | null;
  by_languages?: SearchFlag | null;
  by_new_drovo?: SearchFlag | null;
  by_active_in_24?: SearchFlag | null;
  latitude?: number | null;
  longitude?: number | null;
  id?: number | null;
  time_token?: number | null;
}

/** `user_id` blocked `blocked_id`. */
export interface BlockEntry {
  user_id: number;
  blocked_id: number;
}

export const CHAT_MESSAGE_TYPES = [
  'chat-message', 'send-cash', 'chat-file', 'make-deal', 'make-deal-response',
  'make-deal-cancel', 'make-deal-accept', 'connection-cancel', 'connection-accept',
] as const;
export type ChatMessageType = typeof CHAT_MESSAGE_TYPES[number];

/** A notification or push as the phone or the push service hands it over. */
export interface PushPayload {
  title?: string;
  body?: string;
  message?: string;
  image?: string;
  additionalData?: { extras?: PushExtras };
}

export interface PushExtras {
  type?: string;
  module?: string;
  id?: number | string;
  senderId?: number | string;
  /** As `senderId`, in the notices of the phone's native layer. */
  chat_id?: number | string;
  chatId?: number | string;
  caller?: number | string;
  action?: string;
  push_id?: number | string;
  /** Of the user `id`, who has opened a presence window. */
  latitude?: number | string;
  longitude?: number | string;
}

/** How a price offer is meant: a video call or an in-person job. */
export type OfferKind = 'video' | 'person';

/** What the server adds to a message when it stores it. */
export interface ChatStamp {
  id: number;
  content: string;
  /** Milliseconds since 1970; replaces the sending device's. */
  time_token: number;
  mime_type: string | null;
  /** "HH:MM" */
  time: string;
  /** "DD.MM" */
  date: string;
  /** "DD.MM.YYYY" */
  date_long: string;
  /** "DD.MM @ HH:MM" */
  dateTime: string;
  /** "YYYY-MM-DD HH:MM:SS" */
  system_date: string;
  systemDateFull: string;
  received_by_server: boolean;
  received_by_app: boolean;
  received_by_user: boolean;
  /** Until when a price offer can be accepted: "YYYY-MM-DD HH:MM:SS" on the reader's clock. */
  make_deal_end_date_time: string | null;
}

/** A message on its way between two users' devices. */
export interface ChatMessage extends Partial<ChatStamp> {
  type: ChatMessageType;
  sender: number;
  senderId: number;
  receiver: number;
  /** The text, or the address of a file. */
  message: string;
  /** Dollars sent, or the offered hourly price, which comes as it was typed. */
  value?: number | string | null;
  drovantion_type?: OfferKind | null;
  /** 0: no notice. */
  push?: 0;
  /** Names the message on the sending device, however often it tries to store it. */
  local_token?: string;
  /** The copy for another device of the sender. */
  myself?: boolean;
}

/** A message of a conversation's history. */
export interface ChatHistoryRow extends Omit<ChatStamp, 'system_date' | 'systemDateFull' | `received_by_${string}`> {
  type: ChatMessageType | 'send' | 'received';
  sender: number;
  receiver: number;
  value: number | string | null;
  drovantion_type: OfferKind | null;
  /** As in `ChatGroup`. */
  is_read: boolean | number | string | null;
  make_deal_canceled_by: number | null;
  make_deal_canceled_at: string | null;
  /** Ours, of the reader's own messages. */
  local_token?: string;
}

/** The same as the server sends it, which names the two of some rows by their records. */
export type SentRow = Omit<ChatHistoryRow, 'sender' | 'receiver'> & Record<'sender' | 'receiver', number | { id: number }>;

/** A row of the chat list: a conversation with its last message. `sender` and `receiver`, in either order, identify it. */
export interface ChatGroup {
  user: UserSummary;
  sender: number;
  receiver: number;
  senderId: number;
  id: number;
  type: ChatMessageType;
  content: string;
  /** The server answers "0" for unread. */
  is_read: boolean | number | string | null;
  time_token: number;
  time: string;
  date: string;
  date_long: string;
  dateTime: string;
  system_date: string;
  created_at: string;
}

import type { ShownPresence, UiLanguage } from '@contract/words';
import type { UserStatusChange } from '@contract/events';
import type { SocialProof } from '@contract/replies';
import type { RecordedStory } from '../../platform/native-events';
import type { ChatMessage, LastSeen, PromoStoryGroup, PushExtras, PushPayload, UserRecord, UserSummary } from '@contract/records';
import type { OutgoingMessage } from '@contract/messenger';

export type { PushExtras, PushPayload };

export interface PresenceUpdate {
  id: number;
  status?: ShownPresence;
  status_title?: ShownPresence;
  active_now?: boolean;
  last_login_at?: LastSeen;
  price_per_minute?: number;
}

/** Asks the promo player of the page that shows a card to play its user's promo video. */
export interface PromoPlay {
  userId: number;
  /** Stream address. */
  url: string;
  urlWebm: string | null;
  width: number;
  height: number;
  parentPageName: string;
  fullUser: UserRecord;
  /** Position in the list, from 0. */
  index?: number;
  user: {
    id: number; nick: string; firstName: string | null; lastName: string | null; pathThumbnail: string | null;
    status: UserRecord['status']; statusTitle: UserRecord['status_title']; lastLoginAt: LastSeen;
    pathPromo: string | null; promo: UserRecord['promo']; verified: boolean;
  };
}

/** What the permission screen explains. */
export type PermissionKind = 'camera' | 'cameraRoll' | 'microphone' | 'cameraMicrophone' | 'location' | 'locationDrovante';

export type TabPage = 'StartTabsPage' | 'ModalSearchPage' | 'AllNotificationsPage' | 'MapPage' | 'MyAccountPage' | 'MyAccountDrovantePage';

/** Every topic of the event bus with its payload. Each is owned by the room whose section it stands in. */
export interface Topics {
  // Shell: start-up, pages, overlays
  'app:full-init': { permissions: boolean };
  'relogin': true;
  'app:open-page': string;
  'app:open-page-tabs': TabPage | (string & {});
  'app:open-page-with-params': { pageName: string; pageOptions: object };
  'app:change-menu': boolean;
  /** A modal or panel could not be loaded. */
  'app:panel-missing': void;
  'app:internet-connected': void;
  'app:set-new-language': UiLanguage;
  'app:open-page-after-logout': void;
  /** Nobody is signed in any more: whatever lived for that user ends. */
  'app:session-ended': void;
  'start-page:logo-click': void;
  'start-page:reload-listings': void;
  'start:reload-users-after-language-change': void;
  'app:do-sync': void;
  'check:permissions': void;
  'permission-request': PermissionKind;
  'status-bar-dark': void;
  'status-bar-light': void;
  'dark-mode:change': boolean;
  'show-abuse-content': void;
  'show-technical-break': void;
  'hide-technical-break': void;
  'info-banner': PushPayload;
  /** The pill that says so. */
  'new-notification': void;
  'app:handle-push': PushPayload;
  'app:handle-local-push': PushExtras;
  'app:show-taken-status': void;
  'app:hide-taken-status': void;
  'app:publish-taken-status-to-my-devices': 'show' | 'hide';
  'content-scroll:disable': void;
  'content-scroll:enable': void;

  // What the phone's native layer answered, told on by the shell
  'app:closed_activity_video_recorder': void;
  'app:show_loader_promo_stories': { files: RecordedStory[] };
  'app:hide_loader_promo_stories': { files: RecordedStory[] };
  'app:remove_loader_promo_stories': { files: RecordedStory[] };
  'app:new_promo_stories': { files: RecordedStory[] };
  'my-promo-stories:reload': void;
  'app:payment_done': void;
  'app:payment_done_fondy': void;
  'blur:close-keyboard': void;
  'my-profile:instagram-created': void;

  // Accounts
  /** The provider account that confirms the deletion, and its proof. */
  'account-settings:delete-confirmation': SocialProof;
  'account-settings:delete-confirmation-as-drovo': SocialProof;

  // Own account and presence
  'myself:change-status': ShownPresence;
  'my-profile:update-data': { field: string; value: unknown };
  'my-profile:reload': void;
  'reload-avatar-start': void;
  'reload-avatar-my-profile': void;
  'reload-avatar-my-account': void;
  'messenger:check-blocked': void;
  'profile:check-blocked': void;
  'my-account:status': ShownPresence;
  'check-my-account': void;
  'app:change-is-drovante': boolean;

  // Feed and profiles
  /** The signed-in user follows, or follows no more, the user with this id: every list and card shows it. */
  'start-page:add-favourite': number;
  'start-page:remove-favourite': number;
  'start:user-added-to-favourites': number;
  'start:user-removed-to-favourites': number;
  'search:user-added-to-favourites': number;
  /** A blocked user leaves the lists. */
  'start-page:remove-user': number;
  'start-page:jump-to-top': void;
  /** A push about the promo video of the user with this id was tapped. */
  'push-user-promo-promotion': number;
  'play-video': PromoPlay;
  'search-results:play-video': PromoPlay;
  'maps:play-video': PromoPlay;
  'modal-map:play-video': PromoPlay;
  'app:receive-user': UserRecord;
  'video-promo:receive-user': UserRecord;
  'user-status-change': UserStatusChange;
  'user-card-change-status': PresenceUpdate;
  'user-card-change-distance': Pick<UserRecord, 'id' | 'distance' | 'distance_meters'>;
  'map-user-location-update': { id: number; latitude: number; longitude: number };
  'user-profile-change-status': PresenceUpdate;
  'app:check-user-status': { userId: number; showToast: boolean };
  'start-page:user-update': UserRecord;
  'search-results:user-update': UserRecord;
  'search-hot:user-update': UserRecord;
  'user-summary:update': UserSummary;
  /** A promo player has slid to the card beside its video: the card loads its profile. */
  'app:profile-has-loaded': void;
  /** The card beside a promo video was left. */
  'video-swiper:slide-to-video': void;
  /** Plays or pauses the promo video on the card. */
  'user-profile:play-video-full-small': boolean;

  // Video connections
  /** Calls a Drovante. */
  'app:drovante-video': UserRecord;
  /** The native waiting screen says that the call is to go out. */
  'app:drovante-video-twice': void;
  'app:drovante-video-show-incoming': Pick<UserRecord, 'id'>;
  /** The call page has taken over: the screens of the request go. */
  'app:drovante-video-close-waiting-incoming': void;
  /** Called off after the yes: a call page leaves. */
  'app:drovante-video-close-waiting-status-canceled': void;
  'drovante-video:starting': void;
  'modal-waiting:close': void;
  /** Text for an open horizontal promo player, a dictionary key. */
  'promo-horizontal-show-toast': string;
  'app:check-pending-connection': void;
  'app:handle-local-push-connection-video': PushExtras;
  'app:handle-local-push-connection-in-person': PushExtras;
  'app:handle-local-push-connection-canceled': PushExtras;

  // Wallet
  /** Money has come in or gone out: the balance reads itself again. */
  'wallet:update': void;
  /** Dollars that have reached a user, or were given as a tip. */
  'messenger:cash-sent': number;
  /** The answer to sent money got lost: the conversation shows whether it has arrived. */
  'messenger:cash-unanswered': void;
  'connections:reload-listings': void;

  // Jobs
  'start-location-client': number;
  'app:location-client-start': number;

  // Chat
  'app:chat': { receiverId: number; receiverObject?: UserRecord | null; isFromUserProfile?: boolean };
  'app:show-messenger-history': void;
  'app:open-chat-all': void;
  'app:messenger-worker-logout': void;
  'chat:counter': number;
  'start-chat:counter': number;
  'chat:reload-listings': void;
  'reload-chats-after-bg': void;
  'app:chat-clear': void;
  'chat:will-show-new-chats': void;
  'chat:reload-listings-with-empty': void;
  /** Hands a message to the messenger worker, which brings it to the backend. */
  'chat:send-message': OutgoingMessage;
  /** An own message has reached the backend. */
  'messenger:message-stored': ChatMessage;
  /** Another device has sent a message of one of the user's conversations. */
  'messenger:render-message': ChatMessage;
  /** The other side, or the user on another device, has read everything up to this time token. */
  'messenger:messages-read': { reader: number; time_token: number };
  /** The messenger socket was away, so messages may have been missed. */
  'messenger:reconnected': void;
  'messenger-change-status': PresenceUpdate;
  'messenger-history-change-status': PresenceUpdate;

  // Notifications
  'notification:counter': number;
  'notification:refresh': void;
  'app:sync-notification': void;
  'recall-user-change-status': PresenceUpdate;
  'start-tabs:clear-new-connections': void;
  'start-tabs:check-new-connections': void;

  // Promo videos and stories
  'promo-stories:play-user': PromoStoryGroup[];
  'promo-stories:play': void;
  /** The last of the own stories was deleted. */
  'my-promo-stories:deleted': void;
  /** All stories of the user with this id. */
  'user-promo-stories:watched': number;
  'promo-stories-change-status': PresenceUpdate;
  'start-tabs:video-promo-horizontal-close': void;
  'app:video-promo-horizontal-close': void;
  'video:top-promo-pause': void;
  'video:top-promo-play': void;
  /** Address of the file. */
  'download:promo-story': string;
  'share:user-profile': Pick<UserRecord, 'id' | 'nick'>;
  'share:user-profile-show': void;
  'share:user-profile-show-deep-link': void;

  // Drovante creator
  'open-creator': void;
  'start-close-creator': void;
  'account-show-loading': void;
}

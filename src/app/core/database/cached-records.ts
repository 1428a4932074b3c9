import type { ChatGroup, ConnectionRecord, NotificationRecord, ProfileRecord, SearchParams, UserRecord } from '@contract/records';
import type { UiLanguage } from '@contract/words';

/** The sign-in values. Writers that know only some of them store only those. */
export interface AppConfig {
  /** Null when signed out. */
  token: string | null;
  userId?: number;
  darkMode?: boolean;
  application_language?: UiLanguage;
}

/** The signed-in user's own account. */
export interface UserConfig {
  user_id: number;
  content: ProfileRecord;
}

/** Another user. */
export interface CachedUser {
  user_id: number;
  content: UserRecord;
  /** Milliseconds since 1970. */
  createTime: number;
}

export interface CachedConnection {
  /** The entry's `time_token`: newer entries have larger ones. */
  token_id: number;
  content: ConnectionRecord;
  /** When the server said so, in milliseconds since 1970. */
  heard: number;
}

export interface CachedSearch {
  content: SearchParams;
  /** When it was made or last used again, in milliseconds since 1970. */
  created_time: number;
}

/** How promo videos play on this device. */
export interface VideoPlayerConfig {
  /** Otherwise in a small window. */
  fullScreen: boolean;
  mute: boolean;
  /** Where somebody has put the window, in px from the page's upper left corner. */
  posX?: number;
  posY?: number;
}

/** What the local database holds, by the name of the collection. */
export interface Collections {
  app_config: AppConfig;
  users: CachedUser;
  chat_groups: ChatGroup;
  notifications: NotificationRecord;
  user_config: UserConfig;
  connections: CachedConnection;
  user_finder: CachedSearch;
  video_player_config: VideoPlayerConfig;
}

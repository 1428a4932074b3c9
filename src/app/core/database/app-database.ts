import { inject, Service } from '@angular/core';
import type { BlockEntry, NotificationRecord, UserSummary } from '@contract/records';
import { ApiNotifications } from '../requests/api-notifications';
import { GlobalVar } from '../users/global-var';
import { UserProvider } from '../users/user-provider';
import type { Collections, VideoPlayerConfig } from './cached-records';
import { CachedUsers } from './cached-users';
import { ChatHistory } from './chat-history';
import { stored } from './collection';
import { ConnectionHistory } from './connection-history';
import { DocumentStore } from './document-store';
import { OwnAccountCache } from './own-account';
import { SearchHistory } from './search-history';

/**
 * The phone's local cache. It is read when it is first asked, so starting the app doesn't wait for it.
 * What is found here may be old; what isn't found is empty or fetched. Operations that ask the server fail
 * when the request does.
 */
@Service()
export class AppDatabase {
  private readonly store = inject(DocumentStore);
  private readonly notifications = this.store.collection('notifications');
  private readonly player = this.store.collection('video_player_config');
  private readonly api = inject(ApiNotifications);
  private readonly userProvider = inject(UserProvider);
  private readonly globalVar = inject(GlobalVar);

  readonly users = inject(CachedUsers);
  readonly own = inject(OwnAccountCache);
  readonly conversations = inject(ChatHistory);
  readonly connections = inject(ConnectionHistory);
  readonly searches = inject(SearchHistory);

  /** A changed picture, for the rows of the connection history. */
  async updateUserDataInConnectionsModule(user?: Pick<UserSummary, 'id' | 'path_thumbnail'> | null): Promise<void> {
    if (!user?.id) return;
    await this.connections.updateUser(user.id, { path_thumbnail: user.path_thumbnail });
  }

  /** Replaces the stored notifications by the server's. */
  async syncNotification(): Promise<void> {
    await this.notifications.fill(() => this.api.getPaginated(), ({ notifications }) => {
      const all = notifications.map(stored);
      return () => all;
    });
  }

  getNotifications = (): Promise<NotificationRecord[]> => this.notifications.find();
  clearNotificationHistory = (): Promise<void> => this.notifications.replace();

  loadVideoPlayerConfig = async (): Promise<VideoPlayerConfig> => await this.player.first() ?? PLAYER_AT_FIRST;
  saveVideoPlayerConfig = (changes: Partial<VideoPlayerConfig>): Promise<void> =>
    this.player.put(() => true, { ...PLAYER_AT_FIRST, ...changes }, known => ({ ...known, ...changes }));

  async updateBlockedUsers(): Promise<BlockEntry[]> {
    const blocked = await this.userProvider.checkIsBlocked();
    this.userProvider.blocked.set(blocked);
    return blocked;
  }

  /** One of the two has blocked the other. */
  async checkIfUserIsBlocked(id: number): Promise<boolean> {
    return this.blocksWith(id).length > 0;
  }

  /** The signed-in user has blocked them. */
  async checkIfUserIsBlockedOwnership(id: number): Promise<boolean> {
    const ownId = await this.globalVar.getUserId();
    return this.blocksWith(id).some(({ user_id }) => user_id === ownId);
  }

  private blocksWith(id: number): BlockEntry[] {
    return this.userProvider.blocked().filter(({ user_id, blocked_id }) => user_id === id || blocked_id === id);
  }

  /** Empties every collection and deletes the saved copies. */
  async clearData(): Promise<void> {
    await Promise.all(COLLECTIONS.map(name => this.store.collection(name).drop()));
  }

  /** For the next user; ends when nothing of the last one is left. */
  recreateDatabase = (): Promise<void> => this.clearData();
}

const PLAYER_AT_FIRST: VideoPlayerConfig = { fullScreen: true, mute: false };

const COLLECTIONS: (keyof Collections)[] = [
  'app_config', 'users', 'chat_groups', 'notifications', 'user_config', 'connections', 'user_finder', 'video_player_config',
];

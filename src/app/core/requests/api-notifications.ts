import { inject, Service } from '@angular/core';
import type { ConnectionRecord, Reply } from '@contract/records';
import type { CounterReply, NotificationsReply } from '@contract/replies';
import type { ConnectionType } from '@contract/words';
import { accepted, ApiService, query } from './api.service';

/** Notifications, the history of connections and their counters. */
@Service()
export class ApiNotifications {
  private readonly api = inject(ApiService);

  counter = () => this.api.getAuthenticated<CounterReply>('/user/notification/counter');
  counterChat = () => this.api.getAuthenticated<CounterReply>('/user/notification/counter/chat');
  getPaginated = (page = 1) => this.api.getAuthenticated<NotificationsReply>(`/user/notification/paginated${query({ page })}`);
  /** Marks those as read whose time tokens lie between these two. */
  notificationsUpdateReaded = (oldest: number, newest: number) =>
    this.api.getAuthenticated<Reply>(`/user/notification/paginated${query({ readed: 1, oldest, newest })}`).then(accepted);

  /** Entries newer than the newest known one. */
  syncConnections = (lastId: number) =>
    this.api.getAuthenticated<NotificationsReply<ConnectionRecord>>(`/user/notification/connection-history/sync/${lastId}`);
  /** Entries older than the oldest known one. */
  syncConnectionsEarlier = (firstId: number) =>
    this.api.getAuthenticated<NotificationsReply<ConnectionRecord>>(
      `/user/notification/connection-history/sync/${firstId}?direction=down`);

  saveConnectionCanceled = (sender: number, user: number, type: ConnectionType) =>
    this.saveCancelled(query({ 'connection-type': type }), sender, user);
  saveConnectionCanceledReverted = (sender: number, user: number, type: ConnectionType) =>
    this.saveCancelled(query({ reverted: 1, 'connection-type': type }), sender, user);

  getNotifications = () => this.api.getAuthenticated<NotificationsReply>('/user/notification');
  getChatNotif = () => this.api.getAuthenticated<NotificationsReply>('/chat/notifications');
  getPaginatedConnectionHistory = (page: number) => this.api.getAuthenticated<NotificationsReply<ConnectionRecord>>(
    `/user/notification/connection-history/paginated${query({ page })}`);

  private saveCancelled(search: string, sender: number, user: number): Promise<Reply> {
    return this.api.postAuthenticated<Reply>(`/user/notification/${search}`, { sender, user, type: 'connection-cancel' }).then(accepted);
  }
}

import { inject, Service } from '@angular/core';
import type { ChatGroup, PresenceFields, Reply } from '@contract/records';
import { accepted, ApiService, query } from '../../core/requests/api.service';
import { chatStamp } from './time-and-date';

/** Conversations and their files. The messages themselves go through the messenger worker. */
@Service()
export class ApiChat {
  private readonly api = inject(ApiService);

  /** A page of the chat list, counted from 0: one row a conversation, the latest first. */
  async syncChatModuleGroup(page: number): Promise<ChatGroup[]> {
    const rows = await this.api.getAuthenticated<ChatGroup[]>(`/sync/chat-app/?page=${page}`);
    return rows.map(row => ({ ...row, ...chatStamp(row.time_token) }));
  }

  /** All that the user has written, or one message. */
  updateReaded = (userId: number, message?: number) =>
    this.api.getAuthenticated<Reply>(`/chat/readed/${userId}${query({ message })}`).then(accepted);
  syncUserStatus = (userId: number) =>
    this.api.postAuthenticated<PresenceFields & { id: number; is_in_my_favourite: boolean }>(`/sync/chat-status/${userId}`);
  /** Deletes the whole history. */
  clear = () => this.api.postAuthenticated<Reply>('/chat/clear').then(accepted);
  getSingleMessage = (id: number) => this.api.getAuthenticated<{ image: string | null; title: string; content: string }>(`/chat/get/${id}`);
}

import { inject, Service } from '@angular/core';
import type { MessageBody, PostMessageReply } from '@contract/messenger';
import type { ChatGroup, FastReply, PresenceFields, Reply } from '@contract/records';
import { accepted, ApiService, query } from '../../core/requests/api.service';
import { chatStamp } from './time-and-date';

/** Conversations, their pictures and price offers. Texts go through the messenger worker. */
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
  /** Stores a message that is more than text. */
  sendMessage = (message: MessageBody) => this.api.postAuthenticated<PostMessageReply>(`/chat/message/${message.receiver}`, message).then(accepted);
  /** The last price offer between the two. */
  getLatestPrice = (userId: number) => this.api.getAuthenticated<unknown>(`/chat/price/${userId}`);
  /** Declines the last offer of this user; ours is told which that was. */
  cancelMakeDeal = (userId: number, offer: number) => this.api.postAuthenticated<Reply>(`/chat/make-deal-cancel/${userId}`, { offer }).then(accepted);

  /** Takes a data address; the answer's `file` is the address of the stored picture. */
  sendFile = (file: string) => this.api.postAuthenticated<Reply & { file: string; mime_type: string }>('/chat/file/', { file }).then(accepted);
  /** By the last part of its address. */
  downloadFile = (name: string) => this.api.getAuthenticated<Blob>(`/chat/file/download/${name}`);
  /** For both. */
  removeFile = (content: string) => this.api.postAuthenticated<Reply>('/chat/file/remove/', { content }).then(accepted);

  // The texts that answer a reaction to a promo story with one tap
  getPromoStoriesFastReplyConfiguration = () => this.api.getAuthenticated<FastReply>('/user-promo-story/fast-reply');
  editFastReply = (texts: FastReply) => this.api.postAuthenticated<Reply>('/user-promo-story/fast-reply-edit', texts).then(accepted);
  setFastReplySent = (userId: number) => this.api.postAuthenticated<Reply>(`/user-promo-story/fast-reply/${userId}`).then(accepted);

  updateUserChatIsReloaded = () => this.api.postAuthenticated<Reply>('/chat/reloaded').then(accepted);
  /** Deletes the whole history. */
  clear = () => this.api.postAuthenticated<Reply>('/chat/clear').then(accepted);
  getSingleMessage = (id: number) => this.api.getAuthenticated<{ image: string | null; title: string; content: string }>(`/chat/get/${id}`);
}

import { inject, Service } from '@angular/core';
import type { ChatGroup, PresenceFields, Reply } from '@contract/records';
import { accepted, ApiService, query } from '../api.service';
import { holder } from '../holder';
import { chatStamp } from '../time-and-date';

/** Conversations and their files. The messages themselves go through the messenger worker. */
@Service()
export class ApiChat {
  private readonly api = inject(ApiService);
  /** The chat list: one row a conversation, the latest first. */
  readonly chatGroups = holder<readonly ChatGroup[]>([]);

  /** Merges a page of the chat list, counted from 0, and answers its rows. */
  async syncChatModuleGroup(page: number): Promise<ChatGroup[]> {
    const rows = await this.api.getAuthenticated<ChatGroup[]>(`/sync/chat-app/?page=${page}`);
    this.chatGroups.set(mergeGroups(this.chatGroups(), rows.map(row => ({ ...row, ...chatStamp(Number(row.time_token)) }))));
    return rows;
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

/** A conversation is its two people, whoever of them wrote last. The later message wins, whichever answer comes later. */
export function mergeGroups(known: readonly ChatGroup[], rows: readonly ChatGroup[]): ChatGroup[] {
  const groups = new Map(known.map(group => [pairOf(group), group]));
  for (const row of rows) {
    const before = groups.get(pairOf(row));
    if (!before || Number(row.time_token) >= Number(before.time_token)) groups.set(pairOf(row), row);
  }
  return [...groups.values()].sort((a, b) => Number(b.time_token) - Number(a.time_token));
}

/** Ids come as numbers and as text. */
const pairOf = ({ sender, receiver }: Pick<ChatGroup, 'sender' | 'receiver'>): string =>
  [Number(sender), Number(receiver)].sort((a, b) => a - b).join();

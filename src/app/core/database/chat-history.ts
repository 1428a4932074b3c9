/*
 * Keeps the conversation list in `chat_groups` and fetches messages from the server on request.
 * The list is only replaced as a whole. The two fetching methods don't touch the cache; they pass
 * each row through `withIds`, so callers get plain ids for both parties.
 */
import { inject, Service } from '@angular/core';
import type { ChatGroup, ChatHistoryRow, Reply, SentRow } from '@contract/records';
import { accepted, ApiService } from '../requests/api.service';
import { DocumentStore } from './document-store';

/** The newest conversations, each with its last message. The messages themselves stay on the server. */
@Service()
export class ChatHistory {
  private readonly groups = inject(DocumentStore).collection('chat_groups');
  private readonly api = inject(ApiService);

  /** The latest first. */
  loadChatGroups = (): Promise<ChatGroup[]> => this.groups.find(undefined, { orderBy: ({ time_token }) => time_token });

  /**
   * Groups missing from the list disappear from the cache, and an empty list empties it.
   */
  saveChatGroups = (groups: readonly ChatGroup[]): Promise<void> => this.groups.replace(...groups);

  clearChatHistory = (): Promise<void> => this.groups.replace();

  /** Newest first. */
  getLastMessagesInChat = async (userId: number): Promise<{ chats: ChatHistoryRow[] }> => {
    // The reply goes through `accepted` before `chats` is read; missing or null chats become an
    // empty list.
    const { chats } = await this.api.postAuthenticated<Reply & { chats?: SentRow[] | null }>(`/sync/chat/${userId}/0`).then(accepted);
    return { chats: (chats ?? []).map(withIds) };
  };

  /** The messages before the one with this time token, newest first. */
  syncChatModulesEarlier = async (
    timeToken: number, user1: number, user2: number,
  ): Promise<{ user1: number; user2: number; content: ChatHistoryRow }[]> => {
    const rows = await this.api.postAuthenticated<SentRow[] | null>(`/sync/chat-module-messages/${timeToken}/${user1}/${user2}`);
    return (rows ?? []).map(row => ({ user1, user2, content: withIds(row) }));
  };
}

/**
 * A party is an id or a record: 7 and `{ id: 7 }` both give 7.
 */
const idOf = (party: number | { id: number }) => typeof party === 'object' ? party.id : party;
const withIds = (row: SentRow): ChatHistoryRow => ({ ...row, sender: idOf(row.sender), receiver: idOf(row.receiver) });

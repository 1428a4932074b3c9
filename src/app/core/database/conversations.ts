/*
 * Keeps a `chat_groups` record for a pair of users with their last message, and fetches message
 * rows from the server without storing them. For a new message it first gets both users' records
 * through `CachedUsers`, then puts the message over the pair's record. Those user records are
 * copied into the conversation, so a later change to a user reaches it only through `updateUser`
 * or the next message.
 */
import { inject, Service } from '@angular/core';
import type { ChatHistoryRow, ChatMessage, PresenceFields, UserRecord } from '@contract/records';
import { ApiService } from '../requests/api.service';
import type { CachedConversation } from './cached-records';
import { CachedUsers } from './cached-users';
import type { Stored } from './collection';
import { DocumentStore } from './document-store';

/** The server names the parties of some rows by their records. */
type SentRow = Omit<ChatHistoryRow, 'sender' | 'receiver'> & Record<'sender' | 'receiver', number | { id: number }>;

/** The last message of each conversation. The messages themselves stay on the server. */
@Service()
export class Conversations {
  private readonly groups = inject(DocumentStore).collection('chat_groups');
  private readonly users = inject(CachedUsers);
  private readonly api = inject(ApiService);

  /** Makes the message the last one of the pair, named in either order. */
  updateChatGroupWithMessage = async (user1: number, other: number, message: ChatMessage, is_read: boolean): Promise<void> => {
    // When both arguments name the same user, the message supplies the second one: 5, 5 and a
    // `senderId` of 8 give the pair 5 and 8.
    const user2 = user1 === other ? message.senderId : other;
    // Either lookup may ask the server; if one fails, nothing is stored.
    const first = await this.users.loadUserById(user1);
    const second = await this.users.loadUserById(user2);
    const party = (id: number): UserRecord => id === user1 ? first : second;
    const now = new Date();
    const system_date = now.toLocaleString('sv'); // the Swedish way is "YYYY-MM-DD HH:MM:SS"
    // Both times come from this device's clock, not from the message. A `system_date` ending in
    // `09:07:30` gives the time `09:07`.
    const group: CachedConversation = {
      data_type: 'chat_group',
      update_time: now.getTime(),
      user1,
      user2,
      content: {
        id: message.id,
        type: message.type,
        content: message.message ?? message.content,
        value: message.value,
        sender: party(message.sender),
        receiver: party(message.receiver),
        is_read,
        time_token: message.time_token,
        system_date,
        time: system_date.slice(11, 16),
        date_long: '',
      },
    };
    // For a known pair the stored `_id`, `user1` and `user2` stay as they were, even if the pair
    // is now named the other way round.
    await this.groups.put(of(user1, user2), group,
      (known, { update_time, content }) => ({ ...known, update_time, content: { ...known.content, ...content } }));
  };

  updateChatIsReaded = (user1: number, user2: number): Promise<void> =>
    this.groups.update(of(user1, user2), { content: { is_read: true } });

  /**
   * Fields that are undefined drop out when the patch is copied, so their stored values stay.
   */
  chatGroupsSyncUserStatusByUser = (
    { id, status, status_title, last_login_at }: Pick<UserRecord, 'id'> & Partial<PresenceFields>,
  ): Promise<void> => this.updateUser(id, { status, status_title, last_login_at });

  /** Changes the user's record wherever it is shown as sender or receiver. */
  updateUser = async (id: number, fields: Partial<UserRecord>): Promise<void> => {
    // Two passes, since the user may be sender in one conversation and receiver in another, and
    // each side needs its own patch.
    await this.groups.update(({ content }) => content.sender.id === id, { content: { sender: fields } });
    await this.groups.update(({ content }) => content.receiver.id === id, { content: { receiver: fields } });
  };

  /** The 20 newest. */
  loadChatGroups = (): Promise<Stored<CachedConversation>[]> =>
    this.groups.find(group => group.update_time > 0, { orderBy: group => group.content.system_date, limit: 20 });

  clearChatHistory = (): Promise<void> => this.groups.replace();

  /** Newest first. */
  getLastMessagesInChat = async (userId: number): Promise<{ chats: ChatHistoryRow[] }> => {
    const { chats } = await this.api.postAuthenticated<{ chats?: SentRow[] | null }>(`/sync/chat/${userId}/0`);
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
 * Users 3 and 8 match a record stored as 3, 8 or as 8, 3, so naming them in reverse doesn't add a
 * second record.
 */
const of = (one: number, other: number) => ({ user1, user2 }: CachedConversation) =>
  (user1 === one && user2 === other) || (user1 === other && user2 === one);

const idOf = (party: number | { id: number }) => typeof party === 'object' ? party.id : party;
const withIds = (row: SentRow): ChatHistoryRow => ({ ...row, sender: idOf(row.sender), receiver: idOf(row.receiver) });

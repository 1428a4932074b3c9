import { inject, Service } from '@angular/core';
import type { ChatHistoryRow, ChatMessage, PresenceFields, UserRecord } from '@contract/records';
import { ApiService } from '../api.service';
import type { CachedConversation } from './cached-records';
import { CachedUsers, sameId } from './cached-users';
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
    const user2 = sameId(user1, other) ? message.senderId : other;
    const first = await this.users.loadUserById(user1);
    const second = await this.users.loadUserById(user2);
    const party = (id: number): UserRecord => sameId(id, user1) ? first : second;
    const now = new Date();
    const system_date = now.toLocaleString('sv'); // the Swedish way is "YYYY-MM-DD HH:MM:SS"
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
    await this.groups.put(of(user1, user2), group,
      (known, { update_time, content }) => ({ ...known, update_time, content: { ...known.content, ...content } }));
  };

  updateChatIsReaded = (user1: number, user2: number): Promise<void> =>
    this.groups.update(of(user1, user2), { content: { is_read: true } });

  chatGroupsSyncUserStatusByUser = (
    { id, status, status_title, last_login_at }: Pick<UserRecord, 'id'> & Partial<PresenceFields>,
  ): Promise<void> => this.updateUser(id, { status, status_title, last_login_at });

  /** Changes the user's record wherever it is shown as sender or receiver. */
  updateUser = async (id: number, fields: Partial<UserRecord>): Promise<void> => {
    await this.groups.update(({ content }) => sameId(content.sender.id, id), { content: { sender: fields } });
    await this.groups.update(({ content }) => sameId(content.receiver.id, id), { content: { receiver: fields } });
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

const of = (one: number, other: number) => ({ user1, user2 }: CachedConversation) =>
  (sameId(user1, one) && sameId(user2, other)) || (sameId(user1, other) && sameId(user2, one));

const idOf = (party: number | { id: number }) => Number(typeof party === 'object' ? party.id : party);
const withIds = (row: SentRow): ChatHistoryRow => ({ ...row, sender: idOf(row.sender), receiver: idOf(row.receiver) });

import { computed, inject, Injectable, signal } from '@angular/core';
import type { MessageBody } from '@contract/messenger';
import type { ChatMessage, UserRecord } from '@contract/records';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import type { PresenceUpdate } from '../../core/events/topics';
import { presenceFields } from '../../core/users/presence';
import { UserProvider } from '../../core/users/user-provider';
import { AppWindow } from '../../platform/app-window';
import { type End, Subscriptions } from '../../platform/listeners';
import { afterPaint } from '../shared/after-paint';
import { ApiChat } from '../shared/api-chat';
import { ChatList } from '../shared/chat-list.service';
import { MessengerChannel } from '../shared/messenger-channel.service';
import { byDay, type ChatItem, fromDevice, fromHistory, merged, withNewest } from './chat-item';

export type Receiver = Partial<UserRecord> & { id: number };

/** One conversation while it is open: what was written, what is on its way, and the other side. */
@Injectable()
export class Conversation {
  private readonly database = inject(AppDatabase);
  private readonly api = inject(ApiChat);
  private readonly channel = inject(MessengerChannel);
  private readonly list = inject(ChatList);
  private readonly userProvider = inject(UserProvider);
  private readonly window = inject(AppWindow);
  private readonly bus = inject(EventBus);

  readonly user = this.userProvider.currentUser;
  readonly receiver = signal<Receiver>({ id: 0 });
  /** One of the two has blocked the other. */
  readonly isBlocked = computed(() => this.userProvider.isBlocked(this.receiver().id));

  /** Known to the backend, the oldest first. */
  private readonly stored = signal<readonly ChatItem[]>([]);
  private readonly items = computed(() => {
    const stored = this.stored();
    const keys = new Set(stored.map(({ key }) => key));
    const unsent = this.channel.unsent()
      .filter(({ message }) => message.receiver === this.receiver().id && !keys.has(message.local_token))
      .map(({ message, isRefused }): ChatItem => ({ ...fromDevice(message, this.ownId), state: isRefused ? 'refused' : 'waiting' }));
    const refused = unsent.filter(({ state }) => state === 'refused');
    const settled = refused.length ? [...stored, ...refused].sort((a, b) => a.time_token - b.time_token) : stored;
    return [...settled, ...unsent.filter(({ state }) => state === 'waiting')];
  });
  readonly chats = computed(() => byDay(this.items()));
  readonly isEmpty = computed(() => !this.items().length);

  readonly firstPage = signal<'loading' | 'shown' | 'failed'>('loading');
  readonly history = signal<'more' | 'loading' | 'failed' | 'end'>('more');
  /** Earlier pages asked for. */
  private pages = 0;

  /** From further away once somebody really reads back. */
  get thresholdValue(): string {
    return this.pages < 2 ? '300px' : '800px';
  }

  private get ownId(): number {
    return this.user().id!;
  }

  open(id: number, record?: Partial<UserRecord> | null): End {
    this.receiver.set({ ...record, id });
    this.list.reading = id;
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('messenger:render-message', message => this.receive(message)),
      this.bus.subscribe('messenger:message-stored', message => this.isHere(message) && this.add(fromDevice(message, this.ownId))),
      this.bus.subscribe('messenger:messages-read', read => this.showRead(read)),
      this.bus.subscribe('messenger:reconnected', () => void this.catchUp()),
      this.bus.subscribe('messenger:cash-sent', () => void this.catchUp()),
      this.bus.subscribe('messenger:cash-unanswered', () => void this.catchUp()),
      this.bus.subscribe('user:presence', update => this.changeStatus(update)),
      this.window.onLeaveBackground(() => void this.markRead()),
      () => {
        if (this.list.reading === id) this.list.reading = null;
      },
    );
    void this.load();
    void this.database.updateBlockedUsers().catch(() => undefined);
    void this.completeReceiver();
    this.userProvider.saveActivity({ action: 'enter_chat' }).catch(() => undefined);
    return () => subscriptions.end();
  }

  async load(): Promise<void> {
    this.firstPage.set('loading');
    try {
      await this.loadNewest();
      this.firstPage.set('shown');
    } catch {
      this.firstPage.set('failed');
      return;
    }
    await this.markRead();
  }

  /** What came while the messenger socket was away. */
  private async catchUp(): Promise<void> {
    void this.askPresence();
    if (this.firstPage() === 'failed') return this.load();
    await this.loadNewest().catch(() => undefined);
    await this.markRead();
  }

  private async loadNewest(): Promise<void> {
    const { chats } = await this.database.conversations.getLastMessagesInChat(this.receiver().id);
    const [first] = this.stored();
    this.stored.update(known => withNewest(known, chats.map(row => fromHistory(row, this.ownId))));
    if (this.stored()[0]?.id !== first?.id) this.history.set('more');
  }

  /** An earlier page. */
  async doInfinite(): Promise<void> {
    const [oldest] = this.stored();
    if (!oldest || ['loading', 'end'].includes(this.history())) return;
    this.pages++;
    this.history.set('loading');
    try {
      const rows = await this.database.conversations.syncChatModulesEarlier(oldest.time_token, this.ownId, this.receiver().id);
      // A gap has taken away what they belong to.
      if (!this.stored().some(({ id }) => id === oldest.id)) return this.history.set('more');
      this.add(...rows.map(({ content }) => fromHistory(content, this.ownId)));
      this.history.set(rows.length ? 'more' : 'end');
    } catch {
      this.history.set('failed');
    }
  }

  send(content: string): void {
    const [sender, receiver] = [this.ownId, this.receiver().id];
    const local_token = `${Date.now()}-${crypto.randomUUID()}`;
    const common = { type: 'chat-message', sender, receiver, time_token: Date.now(), local_token } as const;
    const forApi: MessageBody = { ...common, content, drovantion_type: null, is_read: false, value: 0, mime_type: null };
    this.bus.publish('chat:send-message', { forApi, forSocket: { ...common, senderId: sender, message: content } });
  }

  retry({ key }: ChatItem): void {
    this.channel.retry(key);
  }

  private add(...items: ChatItem[]): void {
    this.stored.update(known => merged(known, items));
  }

  private isHere({ sender, receiver }: ChatMessage): boolean {
    return [sender, receiver].includes(this.receiver().id);
  }

  private receive(message: ChatMessage): void {
    if (!this.isHere(message)) return;
    this.add(fromDevice(message, this.ownId));
    if (message.type === 'send-cash') this.bus.publish('wallet:update');
    if (message.myself) return;
    afterPaint(() => {
      void this.markRead();
      this.showPresent();
    });
  }

  /** Who writes is there. */
  private showPresent(): void {
    const { id, status_title, active_now, last_login_at } = this.receiver();
    if (active_now && last_login_at?.title === 'secondsAgo') return;
    const update: PresenceUpdate = {
      id, status: status_title, status_title, active_now: true, last_login_at: { title: 'secondsAgo', value: 1 },
    };
    this.bus.publish('user:presence', update);
  }

  private showRead({ reader, time_token }: { reader: number; time_token: number }): void {
    if (reader !== this.receiver().id) return;
    this.stored.update(known => known.map(item =>
      item.isOwn && !item.is_read && item.time_token <= time_token ? { ...item, is_read: true } : item));
  }

  /** Nobody reads behind a closed screen. */
  private async markRead(): Promise<void> {
    if (this.window.isInBackground()) return;
    const { id } = this.receiver();
    this.list.markRead(id);
    await this.api.updateReaded(id).then(() => this.list.count(), () => undefined);
  }

  /** The chat list and notices know little more than a name. */
  private async completeReceiver(): Promise<void> {
    const { id } = this.receiver();
    const record = await this.database.users.loadUserById(id).catch(() => null);
    this.receiver.update(known => ({ ...record, ...known }));
    await this.askPresence();
  }

  private async askPresence(): Promise<void> {
    const { id } = this.receiver();
    const status = await this.api.syncUserStatus(id).catch(() => null);
    if (!status) return;
    this.bus.publish('user:presence', { ...status, id });
  }

  private changeStatus(update: PresenceUpdate): void {
    if (update.id === this.receiver().id) this.receiver.update(known => ({ ...known, ...presenceFields(update) }));
  }
}

import { computed, inject, Service, signal, untracked } from '@angular/core';
import type { ChatGroup, ChatMessage, UserSummary } from '@contract/records';
import { EventBus } from '../../core/event-bus';
import { type End, Subscriptions } from '../../core/listeners';
import { given } from '../../core/presence';
import { ApiChat } from '../../core/requests/api-chat';
import { ApiNotifications } from '../../core/requests/api-notifications';
import { chatStamp } from '../../core/time-and-date';
import { UserProvider } from '../../core/user-provider';
import { AppWindow } from '../../platform/app-window';
import { afterPaint } from './after-paint';

/** The user's conversations, kept current whether the list is shown or not, and the number of unread ones. */
@Service()
export class ChatList {
  private readonly api = inject(ApiChat);
  private readonly notifications = inject(ApiNotifications);
  private readonly user = inject(UserProvider);
  private readonly window = inject(AppWindow);
  private readonly bus = inject(EventBus);
  private page = 0;
  private loading: Promise<void> | null = null;
  private askedAgain = false;
  private isRunning = false;

  /** The other side of the open conversation: what they write is read as it comes. */
  reading: number | null = null;

  readonly chats = computed(() => this.api.chatGroups());
  /** The first rows have arrived, or there are none. */
  readonly isLoaded = signal(false);
  readonly hasFailed = signal(false);
  readonly canLoadMore = signal(false);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('chat:reload-listings', () => void this.reload()),
      this.bus.subscribe('reload-chats-after-bg', () => void this.reload()),
      this.bus.subscribe('messenger:reconnected', () => void this.reload()),
      this.bus.subscribe('chat:reload-listings-with-empty', () => void this.startAfresh()),
      this.bus.subscribe('app:chat-clear', () => this.api.chatGroups.set([])),
      // The open conversation comes first.
      this.bus.subscribe('chat:send-message', ({ forSocket }) => afterPaint(() => this.takeLast(forSocket))),
      this.bus.subscribe('messenger:message-stored', message => afterPaint(() => this.takeLast(message))),
      this.bus.subscribe('messenger:render-message', message => afterPaint(() => {
        this.takeLast(message);
        if (!message.myself && !this.isBeingRead(message.sender)) void this.count();
      })),
      this.bus.subscribe('messenger:messages-read', ({ reader }) => reader === this.ownId && void this.reload()),
      this.bus.subscribe('messenger-history-change-status', ({ id, ...presence }) => this.changeUser(id, presence as Partial<UserSummary>)),
      this.bus.subscribe('user-summary:update', ({ id, nick, path_thumbnail, verified }) => this.changeUser(id, { nick, path_thumbnail, verified })),
      this.user.currentUser.subscribe(({ reload_chat }) => reload_chat && void this.rebuild()),
      () => {
        this.isRunning = false;
        this.empty();
      },
    );
    this.isRunning = true;
    void this.reload();
    return () => subscriptions.end();
  }

  private empty(): void {
    this.api.chatGroups.set([]);
    this.page = 0;
    this.isLoaded.set(false);
  }

  private startAfresh(): Promise<void> {
    this.empty();
    return this.reload();
  }

  /** The latest conversations and the counter. Calls that come while it runs are answered by one more run. */
  reload(): Promise<void> {
    if (this.loading) this.askedAgain = true;
    return this.loading ??= this.load().finally(() => {
      this.loading = null;
      if (!this.askedAgain) return;
      this.askedAgain = false;
      void this.reload();
    });
  }

  private async load(): Promise<void> {
    const counted = this.count();
    try {
      const rows = await this.api.syncChatModuleGroup(0);
      if (!this.isLoaded()) this.canLoadMore.set(rows.length > 0);
      if (this.reading && this.isBeingRead(this.reading)) this.markRead(this.reading);
      this.isLoaded.set(true);
      this.hasFailed.set(false);
      this.bus.publish('chat:will-show-new-chats');
    } catch {
      this.hasFailed.set(true);
    }
    await counted;
  }

  async loadMore(): Promise<void> {
    if (!this.canLoadMore()) return;
    try {
      const rows = await this.api.syncChatModuleGroup(this.page + 1);
      this.page++;
      this.canLoadMore.set(rows.length > 0);
    } catch {
      // The next scroll asks again.
    }
  }

  /** The backend has changed more than the newest rows. */
  private async rebuild(): Promise<void> {
    this.user.currentUser.set({ ...this.user.currentUser(), reload_chat: false });
    await this.startAfresh();
    await this.user.updateUserChatIsReloaded().catch(() => undefined);
  }

  /** The next opening begins with the newest again. */
  forgetOlder(): void {
    this.api.chatGroups.set(this.chats().slice(0, 20));
    this.page = 0;
    this.canLoadMore.set(this.chats().length === 20);
  }

  /** The last message of everybody is an own one, or was read. */
  isUnread({ receiver, is_read }: ChatGroup): boolean {
    return Number(receiver) === this.ownId && [false, 0, '0', '', null, undefined].includes(is_read as never);
  }

  /** Their row follows at once, before the backend has heard of it. */
  markRead(userId: number): void {
    if (!this.chats().some(group => Number(group.user.id) === userId && this.isUnread(group))) return;
    this.api.chatGroups.set(this.chats().map(group => Number(group.user.id) === userId ? { ...group, is_read: true } : group));
  }

  /** Read outside of its conversation, where earlier ones may still wait. */
  async readAlone({ sender, id }: ChatMessage): Promise<void> {
    if (this.window.isInBackground()) return;
    await this.api.updateReaded(Number(sender), id).then(() => this.reload(), () => undefined);
  }

  async count(): Promise<void> {
    const { counter } = await this.notifications.counterChat().catch(() => ({ counter: null }));
    if (counter === null) return;
    this.bus.publish('chat:counter', counter);
    this.bus.publish('start-chat:counter', counter);
  }

  private isBeingRead(userId: number): boolean {
    return Number(userId) === this.reading && !this.window.isInBackground();
  }

  private get ownId(): number {
    return Number(untracked(this.user.currentUser).id);
  }

  /** A message that was just sent or received becomes the last one of its conversation. */
  private takeLast(message: ChatMessage): void {
    if (!this.isRunning) return;
    const other = Number(message.sender) === this.ownId ? message.receiver : message.sender;
    const groups = this.chats();
    const known = groups.find(group => Number(group.user.id) === Number(other));
    if (!known) return void this.reload();
    const { type, sender, receiver, senderId, message: content, id = known.id, time_token = Date.now() } = message;
    const system_date = message.system_date ?? known.system_date;
    const changed: ChatGroup = {
      ...known, type, sender, receiver, senderId, content, id, ...chatStamp(time_token), system_date, created_at: system_date,
      // Whoever answers in a call may have left earlier ones unread.
      is_read: this.isBeingRead(Number(other)) || ((Number(sender) === this.ownId || !!message.is_read) && known.is_read),
      // Until the backend has given one, it is simply the newest: this device's clock may be wrong.
      time_token: message.id ? time_token : Number(groups[0].time_token) + 1,
    };
    this.api.chatGroups.set([...groups.filter(group => group !== known), changed].sort((a, b) => Number(b.time_token) - Number(a.time_token)));
  }

  private changeUser(id: number, change: Partial<UserSummary>): void {
    if (!this.chats().some(({ user }) => Number(user.id) === Number(id))) return;
    this.api.chatGroups.set(this.chats().map(group =>
      Number(group.user.id) === Number(id) ? { ...group, user: { ...group.user, ...given(change) } } : group));
  }
}

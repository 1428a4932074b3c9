import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import type { MessageBody, OutgoingMessage, PostMessageReply } from '@contract/messenger';
import type { ChatMessage, UserRecord } from '@contract/records';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import type { PresenceUpdate } from '../../core/events/topics';
import { inSight } from '../../core/panels/in-sight';
import { presenceFields } from '../../core/users/presence';
import { UserProvider } from '../../core/users/user-provider';
import { type End, Subscriptions } from '../../platform/listeners';
import { afterPaint } from '../shared/after-paint';
import { ApiChat } from '../shared/api-chat';
import { ChatList } from '../shared/chat-list.service';
import { MessengerChannel } from '../shared/messenger-channel.service';
import { byDay, type ChatItem, fromDevice, fromHistory, isAboutPrice, merged, withNewest } from './chat-item';
import { UnsentPictures } from './unsent-pictures.service';

export type Receiver = Partial<UserRecord> & { id: number };

/** What is written; the conversation adds from whom to whom it goes. */
type Written = Pick<MessageBody, 'type' | 'local_token'> & Partial<MessageBody>;

/** Names a message for as long as this device tries to send it. */
export const newLocalToken = (): string => `${Date.now()}-${crypto.randomUUID()}`;

/** One conversation while it is open: what was written, what is on its way, and the other side. */
@Injectable()
export class Conversation {
  private readonly database = inject(AppDatabase);
  private readonly api = inject(ApiChat);
  private readonly channel = inject(MessengerChannel);
  private readonly unsentPictures = inject(UnsentPictures);
  private readonly list = inject(ChatList);
  private readonly userProvider = inject(UserProvider);
  private readonly socket = inject(SocketChannel);
  private readonly bus = inject(EventBus);
  private readonly inSight = inSight();

  readonly user = this.userProvider.currentUser;
  readonly receiver = signal<Receiver>({ id: 0 });
  /** One of the two has blocked the other. */
  readonly isBlocked = computed(() => this.userProvider.isBlocked(this.receiver().id));

  /** Known to the backend, the oldest first. */
  private readonly stored = signal<readonly ChatItem[]>([]);
  private readonly items = computed(() => {
    const stored = this.stored();
    const keys = new Set(stored.map(({ key }) => key));
    const texts = this.channel.unsent().filter(({ message }) => message.receiver === this.receiver().id)
      .map(({ message, isRefused }): ChatItem => ({ ...fromDevice(message, this.ownId), state: isRefused ? 'refused' : 'waiting' }));
    const pictures = this.unsentPictures.all().map(({ item }) => item)
      .filter(({ sender, receiver }) => sender === this.ownId && receiver === this.receiver().id);
    const unsent = [...texts, ...pictures].filter(({ key }) => !keys.has(key));
    const refused = unsent.filter(({ state }) => state === 'refused');
    const settled = refused.length ? [...stored, ...refused].sort((a, b) => a.time_token - b.time_token) : stored;
    return [...settled, ...unsent.filter(({ state }) => state === 'waiting')];
  });
  readonly chats = computed(() => byDay(this.items()));
  readonly isEmpty = computed(() => !this.items().length);
  /** Id of the one price offer that can be answered: the last word of the negotiation, if that is the other side's offer. */
  readonly openOffer = computed(() => {
    const last = this.stored().findLast(isAboutPrice);
    return last?.type === 'make-deal' && !last.isOwn && !last.make_deal_canceled_by && !this.isBlocked() ? last.id : null;
  });

  readonly firstPage = signal<'loading' | 'shown' | 'failed'>('loading');
  readonly history = signal<'more' | 'loading' | 'failed' | 'end'>('more');
  /** Earlier pages asked for. */
  private pages = 0;

  /** From further away once somebody really reads back. */
  get thresholdValue(): string {
    return this.pages < 2 ? '300px' : '800px';
  }

  /** Nobody reads behind a closed screen, nor what something else covers. */
  private readonly isBeingRead = computed(() => this.firstPage() === 'shown' && this.inSight());

  constructor() {
    effect(onCleanup => {
      if (!this.isBeingRead()) return;
      const { id } = untracked(this.receiver);
      this.list.reading = id;
      onCleanup(() => this.list.reading = null);
      void untracked(() => this.markRead());
    });
  }

  private get ownId(): number {
    return this.user().id!;
  }

  open(id: number, record?: Partial<UserRecord> | null): End {
    this.receiver.set({ ...record, id });
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('messenger:render-message', message => this.receive(message)),
      this.bus.subscribe('messenger:message-stored', message => this.isHere(message) && this.add(fromDevice(message, this.ownId))),
      this.bus.subscribe('messenger:messages-read', read => this.showRead(read)),
      this.bus.subscribe('messenger:reconnected', () => void this.catchUp()),
      this.bus.subscribe('messenger:cash-sent', ({ receiver }) => receiver === id && void this.catchUp()),
      this.bus.subscribe('messenger:cash-unanswered', () => void this.catchUp()),
      this.bus.subscribe('user:presence', update => this.changeStatus(update)),
      this.socket.on('chat-file-remove', ({ content }) => this.takeOut(content)),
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
    }
  }

  /** What came while the messenger socket was away. */
  private async catchUp(): Promise<void> {
    void this.askPresence();
    if (this.firstPage() === 'failed') return this.load();
    await this.loadNewest().catch(() => undefined);
    await this.markRead();
  }

  private async loadNewest(): Promise<void> {
    const asked = this.stored();
    const { chats } = await this.database.conversations.getLastMessagesInChat(this.receiver().id);
    const [first] = this.stored();
    this.stored.update(known => withNewest(known, chats.map(row => fromHistory(row, this.ownId)), asked));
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
    this.bus.publish('chat:send-message', this.address({ type: 'chat-message', local_token: newLocalToken(), content }));
  }

  /**
   * Sends what is more than text, which nobody wants to go out later by itself: it is stored when this is over. Tried again
   * under the same token, it is the same message.
   */
  async post(written: Written): Promise<void> {
    const { forApi, forSocket } = this.address(written);
    await this.store(forSocket, this.api.sendMessage(forApi));
  }

  /** Says no to an offer. */
  async decline(offer: number): Promise<void> {
    const { forSocket } = this.address({ type: 'make-deal-cancel', local_token: newLocalToken() });
    await this.store(forSocket, this.api.cancelMakeDeal(this.receiver().id, offer, forSocket.local_token));
  }

  /** How a message looks that the backend doesn't have yet. */
  preview(written: Written): ChatItem {
    return { ...fromDevice(this.address(written).forSocket, this.ownId), state: 'waiting' };
  }

  private async store(message: OutgoingMessage['forSocket'], answer: Promise<PostMessageReply>): Promise<void> {
    try {
      const { chat } = await answer;
      this.bus.publish('messenger:message-stored', { ...message, ...chat, message: chat!.content });
    } catch (error) {
      // Perhaps only the answer got lost, or what it was about has changed.
      await this.catchUp();
      if (!this.stored().some(({ key }) => key === message.local_token)) throw error;
    }
  }

  private address({ content = '', value = 0, drovantion_type = null, mime_type = null, ...written }: Written): OutgoingMessage {
    const [sender, receiver] = [this.ownId, this.receiver().id];
    const common = { ...written, sender, receiver, value, drovantion_type, mime_type, time_token: Date.now() };
    return { forApi: { ...common, content, is_read: false }, forSocket: { ...common, senderId: sender, message: content } };
  }

  retry({ key }: ChatItem): void {
    this.channel.retry(key);
  }

  /** A picture was removed, here or on the other side. */
  takeOut(content: string): void {
    this.stored.update(known => known.filter(item => item.type !== 'chat-file' || item.content !== content));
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

  private async markRead(): Promise<void> {
    const { id } = this.receiver();
    if (this.list.reading !== id) return;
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

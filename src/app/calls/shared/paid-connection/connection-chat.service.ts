import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import type { ChatMessage } from '@contract/records';
import { ChatList } from '../../../chat/shared/chat-list.service';
import { MessengerChannel } from '../../../chat/shared/messenger-channel.service';
import { EventBus } from '../../../core/events/event-bus';
import { PaidConnection } from './paid-connection';

/** A text or money, from either side. */
export interface ChatItem {
  id: number;
  type: 'send' | 'received' | 'send-cash';
  isOwn: boolean;
  content: string;
  /** Dollars. */
  value?: number;
  hidden: boolean;
}

const SHOWN_MS = 5_000;

/** What the two write to each other during a connection. It is part of their conversation, too. */
@Injectable()
export class ConnectionChat {
  private readonly connection = inject(PaidConnection);
  private readonly bus = inject(EventBus);
  private readonly list = inject(ChatList);
  private readonly channel = inject(MessengerChannel);
  private readonly timers = new Set<ReturnType<typeof setTimeout>>();

  /** What has been begun and not sent. */
  readonly draft = signal('');
  readonly chats = signal<readonly ChatItem[]>([]);
  /** The whole history is open. */
  readonly showChat = signal(false);
  private readonly unseen = signal<readonly ChatMessage[]>([]);
  /** The newest text that waits to be read. */
  readonly newChat = computed(() => this.unseen().findLast(({ type }) => type === 'chat-message'));

  constructor() {
    inject(DestroyRef).onDestroy(this.bus.subscribe('messenger:message-received', message => this.receive(message)));
    inject(DestroyRef).onDestroy(() => this.timers.forEach(clearTimeout));
  }

  showChatHistory(): void {
    const isOpen = !this.showChat();
    this.showChat.set(isOpen);
    if (!isOpen) return this.chats.update(chats => chats.map(item => ({ ...item, hidden: true })));
    for (const message of this.unseen()) void this.list.readAlone(message);
    this.unseen.set([]);
  }

  sendMessage(text: string): void {
    const content = text.trim();
    if (!content) return;
    this.channel.send({ receiver: this.connection.peerId, content, is_read: true, push: 0 });
    this.add({ type: 'send', isOwn: true, content });
  }

  addSentMoney(value: number): void {
    this.add({ type: 'send-cash', isOwn: true, content: '', value });
  }

  private receive(received: ChatMessage): void {
    const { type, sender, receiver, message, value } = received;
    if (Number(sender) !== this.connection.peerId || Number(receiver) !== this.connection.ownId) return;
    if (type !== 'chat-message' && type !== 'send-cash') return;
    if (type === 'chat-message') this.add({ type: 'received', isOwn: false, content: message });
    else this.add({ type, isOwn: false, content: message, value: Number(value) });
    // The summary covers what comes later.
    const isSeen = this.connection.kind.showsMessages ? this.connection.phase() === 'running' : this.showChat();
    if (isSeen) void this.list.readAlone(received);
    else this.unseen.update(unseen => [...unseen, received]);
  }

  private add(item: Omit<ChatItem, 'id' | 'hidden'>): void {
    const id = this.chats().length;
    this.chats.update(chats => [...chats, { ...item, id, hidden: false }]);
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      this.chats.update(chats => chats.map(other => other.id === id ? { ...other, hidden: true } : other));
    }, SHOWN_MS);
    this.timers.add(timer);
  }
}

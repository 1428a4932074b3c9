import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import type { Topics } from '../../core/events/topics';
import { Layers } from '../../core/panels/layers';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { PromoPlayers } from '../../promo/shared/promo-players.service';
import { ChatList } from './chat-list.service';
import { MessengerChannel } from './messenger-channel.service';

const LIST = 'messenger-history';

/** Runs the messenger and opens conversations and their list over whatever asks for them. */
@Service()
export class ChatHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly layers = inject(Layers);
  private readonly native = inject(NativeBridge);
  private readonly nativeStore = inject(NativeStore);
  private readonly channel = inject(MessengerChannel);
  private readonly list = inject(ChatList);
  private readonly promos = inject(PromoPlayers);
  /** Each conversation is a layer of its own, so that nothing of one gets into the next. */
  private conversation: string | null = null;

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.channel.start(),
      this.list.start(),
      this.bus.takeOver('app:chat', chat => void this.openConversation(chat)),
      this.bus.subscribe('app:chat-close', () => this.closeConversation()),
      this.bus.subscribe('drovante-video:starting', () => this.closeConversation()),
      this.bus.subscribe('app:show-messenger-history', () => void this.openList()),
      () => this.closeConversation(),
      () => this.layers.close(LIST),
    );
    return () => subscriptions.end();
  }

  private async openConversation({ receiverId, receiverObject = null, isFromUserProfile = false }: Topics['app:chat']): Promise<void> {
    const id = Number(receiverId);
    const name = `conversation-${id}`;
    if (this.conversation !== name) this.closeConversation();
    // Back from a profile's conversation leads to that profile, which may lie beside its promo video.
    if (!isFromUserProfile) this.promos.close();
    this.conversation = name;
    void this.nativeStore.set('module', 'chat');
    void this.nativeStore.set('receiverId', id);
    this.native.clearNotice(id);
    await this.layers.open(name, () => import('../messenger-content/messenger-content.component').then(m => m.MessengerContentComponent), {
      host: 'tabs', kind: 'page',
      inputs: { receiverIdInput: id, receiverObjectInput: receiverObject, isFromUserProfile },
    });
    if (this.conversation !== name) return;
    this.conversation = null;
    void this.nativeStore.set('module', null);
    void this.nativeStore.set('receiverId', null);
  }

  private closeConversation(): void {
    if (this.conversation) this.layers.close(this.conversation);
  }

  private async openList(): Promise<void> {
    this.native.clearNotice('chat_messages');
    await this.layers.open(LIST, () => import('../messenger-history/messenger-history.component').then(m => m.MessengerHistoryComponent),
      { host: 'tabs', kind: 'page' });
    this.list.forgetOlder();
  }
}

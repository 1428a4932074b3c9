import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import type { Topics } from '../../core/events/topics';
import { Layers } from '../../core/panels/layers';
import { UserProvider } from '../../core/users/user-provider';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { PromoPlayers } from '../../promo/shared/promo-players.service';
import { ChatList } from './chat-list.service';
import { MessengerChannel } from './messenger-channel.service';
import { prepareMessage } from './outgoing';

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
  private readonly user = inject(UserProvider);
  private readonly translate = inject(TranslateService);
  /** Each conversation is a layer of its own, so that nothing of one gets into the next. */
  private conversation: { name: string } | null = null;

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.channel.start(),
      this.list.start(),
      this.bus.takeOver('app:chat', chat => void this.openConversation(chat)),
      this.bus.subscribe('app:chat-close', () => this.closeConversation()),
      this.bus.subscribe('drovante-video:starting', () => this.closeConversation()),
      this.bus.subscribe('app:show-messenger-history', () => void this.openList()),
      this.bus.subscribe('messenger:cash-sent', gift => this.tellGift(gift)),
      () => this.closeConversation(),
      () => this.layers.close(LIST),
    );
    return () => subscriptions.end();
  }

  private async openConversation({ receiverId, receiverObject = null, isFromUserProfile = false }: Topics['app:chat']): Promise<void> {
    const id = Number(receiverId);
    const opening = { name: `conversation-${id}` };
    if (this.conversation?.name !== opening.name) this.closeConversation();
    // Back from a profile's conversation leads to that profile, which may lie beside its promo video.
    if (!isFromUserProfile) this.promos.close();
    this.conversation = opening;
    void this.nativeStore.set('module', 'chat');
    void this.nativeStore.set('receiverId', id);
    this.native.clearNotice(id);
    await this.layers.open(opening.name, () => import('../messenger-content/messenger-content.component').then(m => m.MessengerContentComponent), {
      host: 'tabs', kind: 'page',
      inputs: { receiverIdInput: id, receiverObjectInput: receiverObject, isFromUserProfile },
    });
    // Asked for once more, it stays open.
    if (this.conversation !== opening) return;
    this.conversation = null;
    void this.nativeStore.set('module', null);
    void this.nativeStore.set('receiverId', null);
  }

  private closeConversation(): void {
    if (this.conversation) this.layers.close(this.conversation.name);
  }

  /** Money only moves: that it has come is said by a message, which the sender's device brings to the other one as any other. */
  private tellGift({ receiver, value, token }: Topics['messenger:cash-sent']): void {
    const content = `${this.translate.instant('Przeslano')} $${value}`;
    const sender = this.user.currentUser().id;
    this.bus.publish('chat:send-message', prepareMessage({ type: 'send-cash', sender, receiver, content, value, local_token: token }));
  }

  private async openList(): Promise<void> {
    this.native.clearNotice('chat_messages');
    await this.layers.open(LIST, () => import('../messenger-history/messenger-history.component').then(m => m.MessengerHistoryComponent),
      { host: 'tabs', kind: 'page' });
    this.list.forgetOlder();
  }
}

import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import type { Topics } from '../../core/events/topics';
import { UserProvider } from '../../core/users/user-provider';
import { type End, Subscriptions } from '../../platform/listeners';
import { ChatList } from './chat-list.service';
import { Conversations } from './conversations.service';
import { MessengerChannel } from './messenger-channel.service';
import { prepareMessage } from './outgoing';

/** Runs the messenger. */
@Service()
export class ChatHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly channel = inject(MessengerChannel);
  private readonly list = inject(ChatList);
  private readonly conversations = inject(Conversations);
  private readonly user = inject(UserProvider);
  private readonly translate = inject(TranslateService);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.channel.start(),
      this.list.start(),
      this.bus.subscribe('drovante-video:starting', () => this.conversations.close()),
      this.bus.subscribe('messenger:cash-sent', gift => this.tellGift(gift)),
    );
    return () => subscriptions.end();
  }

  /** Money only moves: that it has come is said by a message, which the sender's device brings to the other one as any other. */
  private tellGift({ receiver, value, token }: Topics['messenger:cash-sent']): void {
    const content = `${this.translate.instant('Przeslano')} $${value}`;
    const sender = this.user.currentUser().id;
    this.channel.send(prepareMessage({ type: 'send-cash', sender, receiver, content, value, local_token: token }));
  }
}

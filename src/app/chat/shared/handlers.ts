import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { type End, Subscriptions } from '../../platform/listeners';
import { ChatList } from './chat-list.service';
import { Conversations } from './conversations.service';
import { MessengerChannel } from './messenger-channel.service';

/** Runs the messenger. */
@Service()
export class ChatHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly channel = inject(MessengerChannel);
  private readonly list = inject(ChatList);
  private readonly conversations = inject(Conversations);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.channel.start(),
      this.list.start(),
      this.bus.subscribe('drovante-video:starting', () => this.conversations.close()),
    );
    return () => subscriptions.end();
  }
}

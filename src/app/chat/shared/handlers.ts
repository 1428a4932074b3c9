import { inject, Service } from '@angular/core';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { type End, Subscriptions } from '../../platform/listeners';
import { ChatList } from './chat-list.service';
import { MessengerChannel } from './messenger-channel.service';

/** Runs the messenger. */
@Service()
export class ChatHandlers implements RoomHandlers {
  private readonly channel = inject(MessengerChannel);
  private readonly list = inject(ChatList);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(this.channel.start(), this.list.start());
    return () => subscriptions.end();
  }
}

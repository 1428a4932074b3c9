import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { type End, Subscriptions } from '../../platform/listeners';
import { CardTopUps } from './card-top-ups.service';
import { Credits } from './credits.service';
import { Transfers } from './transfers.service';

/** Sees that paid and sent money arrives. */
@Service()
export class WalletHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly socket = inject(SocketChannel);
  private readonly credits = inject(Credits);
  private readonly cards = inject(CardTopUps);
  private readonly transfers = inject(Transfers);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.socket.on('wallet-update', () => this.bus.publish('wallet:changed')),
      this.bus.subscribe('messenger:message-received', ({ type }) => type === 'send-cash' && this.bus.publish('wallet:changed')),
      // What came in meanwhile has gone unheard.
      this.socket.onConnected(again => again && this.bus.publish('wallet:changed')),
      this.credits.start(),
      this.cards.start(),
      this.transfers.start(),
    );
    return () => subscriptions.end();
  }
}

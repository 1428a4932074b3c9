import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { inCents, LEAST_GIFT_CENTS, pairRoom } from '@contract/words';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import { Opened } from '../../core/panels/opened';
import type { End } from '../../platform/listeners';
import { Toasts } from '../../ui/toasts';
import { ApiWallet } from '../../wallet/shared/api-wallet';
import { Transfers } from '../../wallet/shared/transfers.service';
import { ConnectionChat } from '../shared/paid-connection/connection-chat.service';
import { PaidConnection } from '../shared/paid-connection/paid-connection';

/** Money that one sends the other during a call. */
@Injectable()
export class CallMoney {
  private readonly connection = inject(PaidConnection);
  private readonly chat = inject(ConnectionChat);
  private readonly api = inject(ApiWallet);
  private readonly transfers = inject(Transfers);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslateService);
  private readonly opened = inject(Opened);
  private readonly bus = inject(EventBus);
  private readonly socket = inject(SocketChannel);

  readonly isOpen = signal(false);
  readonly sendMoneyValue = signal('');
  readonly isSending = signal(false);
  /** Of the money that was last sent from the open panel. */
  private token?: string;
  private end: End = () => {};

  constructor() {
    inject(DestroyRef).onDestroy(() => this.close());
    inject(DestroyRef).onDestroy(this.bus.subscribe('wallet:money-sent', ({ receiver, value, token }) => {
      const { ownId, peerId } = this.connection;
      if (receiver === peerId) {
        this.socket.emit('wallet-update', { room: pairRoom(ownId, peerId), receiver, value });
        this.chat.addSentMoney(value);
      }
      if (token === this.token) this.close();
    }));
  }

  /** Opens the panel, or closes it. */
  showSendMoney(): void {
    if (this.isOpen()) return this.close();
    this.sendMoneyValue.set('');
    this.token = undefined;
    this.isOpen.set(true);
    this.end = this.opened.add({ dismiss: () => this.close() });
  }

  close(): void {
    this.isOpen.set(false);
    this.end();
  }

  async sendMoneyToUser(): Promise<void> {
    const value = Number(this.sendMoneyValue());
    if (this.isSending()) return;
    this.isSending.set(true);
    try {
      const { peerId } = this.connection;
      const most = Math.max(0, this.connection.mostToSend());
      if (!(inCents(value) >= LEAST_GIFT_CENTS && (value <= most || await this.transfers.unanswered()))) {
        return await this.toasts.show(`${this.translate.instant('sendMoneyValidationPayout')} $${most.toFixed(2)}`);
      }
      await this.transfers.send(peerId, value, token => this.api.sendCash(peerId, value, this.token = token));
      void this.toasts.show(`${this.translate.instant('Przeslano')} - $${value}`);
    } catch (error) {
      void this.toasts.failure(error);
    } finally {
      this.isSending.set(false);
    }
  }
}

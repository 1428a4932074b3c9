import { computed, inject, Injectable, signal } from '@angular/core';
import type { OfferKind } from '@contract/records';
import { LEAST_CONNECTION_CENTS, pairRoom } from '@contract/words';
import { SocketChannel } from '../../core/events/socket-channel';
import { Device } from '../../platform/device';
import { Balance } from '../../wallet/shared/balance.service';
import { MoneyPanels } from '../../wallet/shared/money-panels.service';
import { ApiChat } from '../shared/api-chat';
import { newLocalToken } from '../shared/outgoing';
import type { ChatItem } from './chat-item';
import { Conversation } from './conversation.service';

/** The price offers of the open conversation. The one that is being made outlives its sheet. */
@Injectable()
export class Offers {
  private readonly conversation = inject(Conversation);
  private readonly balance = inject(Balance);
  private readonly money = inject(MoneyPanels);
  private readonly api = inject(ApiChat);
  private readonly socket = inject(SocketChannel);
  private readonly device = inject(Device);

  readonly makeDealType = signal<OfferKind | ''>('');
  /** Dollars an hour, as they were typed. */
  readonly nValue = signal('');
  readonly isComplete = computed(() => !!this.makeDealType() && Number(this.nValue()) > 0);
  /** What is sent again unchanged is the same offer. */
  private readonly token = computed(() => [this.makeDealType(), this.nValue(), newLocalToken()].at(-1)!);

  /** Answers whether it went out. Without a dollar in the wallet the way to add credit opens instead. */
  async sendQuestion(): Promise<boolean> {
    const { total } = await this.balance.read();
    if (total < LEAST_CONNECTION_CENTS) {
      void this.money.showWallet();
      return false;
    }
    await this.conversation.post({
      type: 'make-deal', local_token: this.token(), value: Number(this.nValue()), drovantion_type: this.makeDealType() || null,
    });
    this.forget();
    return true;
  }

  /** Says yes to an offer. From then on the client's device starts the connection at the agreed price. */
  async accept({ id, value, drovantion_type }: ChatItem, local_token: string): Promise<void> {
    const { conversation: { user, peer } } = this;
    const [sender, client] = [user().id!, peer().id];
    const [{ uuid }, price] = [await this.device.identity(), Number(value)];
    await this.api.getLatestPrice(client);
    await this.conversation.post({ type: 'make-deal-accept', local_token, value: price, offer: id });
    this.socket.emit('chat message', {
      room: pairRoom(sender, client), type: 'make-deal-accept', sender, receiver: client, message: '', value: price, time_token: Date.now(), uuid: `${uuid}`,
    });
    void this.socket.emitUntilHeard('request-connection-drovante-client-from-make-deal', {
      drovantion_price: price, drovantion_type: drovantion_type!, person_caller: client, person_drovante: sender, uuid: `${uuid}`, source: 'make-deal',
      drovo_status: user().status_title,
    });
  }

  forget(): void {
    this.makeDealType.set('');
    this.nValue.set('');
  }
}

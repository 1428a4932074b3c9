import { inject, Service } from '@angular/core';
import { ActiveModule, NO_TIP_BOX, type TipBoxRequest } from '../../core/active-module';
import { EventBus } from '../../core/event-bus';
import { KeyValueStore } from '../../core/key-value-store';
import { Layers } from '../../core/layers';
import { type End, Subscriptions } from '../../core/listeners';
import type { RoomHandlers } from '../../core/room-handlers';
import { SocketChannel } from '../../core/socket-channel';
import { CardTopUps } from './card-top-ups.service';
import { Credits } from './credits.service';
import { ADD_CASH, TIP_BOX } from './layer-names';
import { Transfers } from './transfers.service';

/** Opens the sheet that adds credit and the box that sends money over whatever asks for them, and sees that paid and sent money arrives. */
@Service()
export class WalletHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly layers = inject(Layers);
  private readonly storage = inject(KeyValueStore);
  private readonly socket = inject(SocketChannel);
  private readonly credits = inject(Credits);
  private readonly cards = inject(CardTopUps);
  private readonly transfers = inject(Transfers);
  private readonly tipBox = inject(ActiveModule).tipBox;

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('app:show-add-cash', () => void this.showAddCash()),
      this.tipBox.subscribe(request => request.visibility ? void this.showTipBox(request) : this.layers.close(TIP_BOX)),
      this.socket.on('wallet-update', () => this.bus.publish('wallet:reload')),
      this.credits.start(),
      this.cards.start(),
      this.transfers.start(),
      () => this.layers.close(ADD_CASH),
      () => this.layers.close(TIP_BOX),
    );
    return () => subscriptions.end();
  }

  private async showAddCash(): Promise<void> {
    if (this.layers.isOpen(ADD_CASH)) return;
    await this.overKeyboard(() => this.layers.open(ADD_CASH,
      () => import('../add-cash-sheet/add-cash-sheet.component').then(m => m.AddCashSheetComponent), { flag: 'bottomAddCash' }));
    this.bus.publish('video-connection:closed-add-cash');
  }

  private async showTipBox({ modeSendTip, modeSendCash, receiver: user, recordId, transactionId }: TipBoxRequest): Promise<void> {
    if (!user || this.layers.isOpen(TIP_BOX)) return;
    await this.overKeyboard(() => this.layers.open(TIP_BOX, () => import('./tip-box/tip-box.component').then(m => m.TipBoxComponent),
      { inputs: { modeSendTip, modeSendCash, user, recordId, transactionId }, flag: 'bottomAddTip' }));
    // The back button closes it as well.
    if (this.tipBox().visibility) this.tipBox.set(NO_TIP_BOX);
  }

  /** These panels are lifted above the keyboard with the page, also over a panel that keeps the page where it is. */
  private async overKeyboard(show: () => Promise<void>): Promise<void> {
    const before = await this.storage.get('keyboard_over');
    await this.storage.set('keyboard_over', false);
    await show();
    await this.storage.set('keyboard_over', before);
  }
}

import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/event-bus';
import { KeyValueStore } from '../../core/key-value-store';
import { Layers } from '../../core/layers';
import { type End, Subscriptions } from '../../core/listeners';
import type { RoomHandlers } from '../../core/room-handlers';
import { Credits } from './credits.service';
import { ADD_CASH } from './layer-names';

/** Opens the sheet that adds credit over whatever asks for it, and sees that paid money arrives. */
@Service()
export class WalletHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly layers = inject(Layers);
  private readonly storage = inject(KeyValueStore);
  private readonly credits = inject(Credits);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('app:show-add-cash', () => void this.showAddCash()),
      this.credits.start(),
      () => this.layers.close(ADD_CASH),
    );
    return () => subscriptions.end();
  }

  private async showAddCash(): Promise<void> {
    if (this.layers.isOpen(ADD_CASH)) return;
    await this.overKeyboard(() => this.layers.open(ADD_CASH,
      () => import('../add-cash-sheet/add-cash-sheet.component').then(m => m.AddCashSheetComponent), { flag: 'bottomAddCash' }));
    this.bus.publish('video-connection:closed-add-cash');
  }

  /** These panels are lifted above the keyboard with the page, also over a panel that keeps the page where it is. */
  private async overKeyboard(show: () => Promise<void>): Promise<void> {
    const before = await this.storage.get('keyboard_over');
    await this.storage.set('keyboard_over', false);
    await show();
    await this.storage.set('keyboard_over', before);
  }
}

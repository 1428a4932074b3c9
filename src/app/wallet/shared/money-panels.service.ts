import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { Pages } from '../../core/pages/pages';
import { Layers } from '../../core/panels/layers';
import { Overlays } from '../../core/panels/overlays';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { ADD_CASH, TIP_BOX } from './layer-names';

/** What any screen may open about money. Each call is over when the panel is closed. */
@Service()
export class MoneyPanels {
  private readonly pages = inject(Pages);
  private readonly layers = inject(Layers);
  private readonly overlays = inject(Overlays);
  private readonly storage = inject(KeyValueStore);
  private readonly bus = inject(EventBus);
  private wallet?: Promise<void>;

  /** The sheet that adds credit. */
  addCash(): Promise<void> {
    return this.overKeyboard(() => this.layers.open(ADD_CASH, () => import('../add-cash-sheet/add-cash-sheet.component').then(m => m.AddCashSheetComponent)));
  }

  /** One that is open already is read again. */
  openWallet(): Promise<void> {
    // As a page of its own.
    if (this.pages.current === 'wallet') {
      this.bus.publish('wallet:changed');
      return this.pages.open('wallet');
    }
    if (this.wallet) this.bus.publish('wallet:changed');
    return this.wallet ??= this.overlays.modal(() => import('../wallet/wallet.page').then(m => m.WalletPage), { isPage: true })
      .finally(() => this.wallet = undefined);
  }

  /** The balance is too low for a connection. */
  showWallet(): Promise<void> {
    return this.layers.open('wallet-panel', () => import('../wallet-panel/wallet-panel.component').then(m => m.WalletPanelComponent));
  }

  sendMoney(user: UserRecord): Promise<void> {
    return this.openTipBox({ user, modeSendCash: true });
  }

  /** Answers the tip that was left for a finished connection; `recordId` is its entry in the connection history. */
  leaveTip(user: UserRecord, transactionId: number, recordId: string): Promise<number | undefined> {
    return this.openTipBox({ user, modeSendTip: true, transactionId, recordId });
  }

  private openTipBox<A>(inputs: Record<string, unknown>): Promise<A | undefined> {
    return this.overKeyboard(() => this.layers.open<A>(TIP_BOX, () => import('./tip-box/tip-box.component').then(m => m.TipBoxComponent),
      { inputs, kind: 'page' }));
  }

  /** These panels are lifted above the keyboard with the page, also over a panel that keeps the page where it is. */
  private async overKeyboard<A>(show: () => Promise<A>): Promise<A> {
    const before = await this.storage.get('keyboard_over');
    await this.storage.set('keyboard_over', false);
    const answer = await show();
    await this.storage.set('keyboard_over', before);
    return answer;
  }
}

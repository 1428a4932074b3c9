/*
 * Brings the balance and the paged history together on one page and keeps both up to date while it
 * is open. Both are read at the start and on return from the background; an event about moved
 * money renews the history, and a new connection repeats only what has failed. Adding credit and
 * paying out are left to panels opened from here.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { IonButton, IonContent, IonSkeletonText, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { walletOutline } from 'ionicons/icons';
import { EventBus } from '../../core/events/event-bus';
import { DurationPipe } from '../../core/language/duration.pipe';
import { Layers } from '../../core/panels/layers';
import { AppWindow } from '../../platform/app-window';
import { Network } from '../../platform/network';
import { AppHeaderComponent } from '../../shell/shared/app-header/app-header.component';
import { AmountPipe } from '../../ui/amount.pipe';
import { EmptyComponent } from '../../ui/empty/empty.component';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { NearDirective } from '../../ui/near.directive';
import { PagedRows } from '../../ui/paged-rows';
import { PendingPaymentsComponent } from '../pending-payments/pending-payments.component';
import { ApiTransaction } from '../shared/api-transaction';
import { Balance } from '../shared/balance.service';
import { MoneyPanels } from '../shared/money-panels.service';
import { WaitingCreditComponent } from '../shared/waiting-credit/waiting-credit.component';
import { TransactionRowComponent } from '../transaction-row/transaction-row.component';

/** The balance, the ways in and out, and where each cent came from and went. */
@Component({
  selector: 'page-wallet',
  imports: [
    AmountPipe, AppHeaderComponent, DurationPipe, EmptyComponent, FailurePanelComponent, IonButton, IonContent, IonSkeletonText, IonSpinner,
    NearDirective, PendingPaymentsComponent, TransactionRowComponent, TranslatePipe, WaitingCreditComponent,
  ],
  templateUrl: './wallet.page.html',
  styleUrl: './wallet.page.css',
})
export class WalletPage {
  private readonly transactions = inject(ApiTransaction);
  private readonly layers = inject(Layers);
  private readonly money = inject(MoneyPanels);
  protected readonly balance = inject(Balance);
  /**
   * The first function fetches a page and unwraps its entries, the second names the id by which an
   * entry is known.
   */
  protected readonly notifs = new PagedRows(page => this.transactions.getAll(page).then(reply => reply.transactions), entry => entry.id);
  protected readonly emptyIcon = walletOutline;

  constructor() {
    // Neither waits for the other, so a slow or failed history doesn't hold up the balance.
    const read = () => {
      void this.balance.refresh();
      void this.notifs.refresh();
    };
    read();
    const destroyed = inject(DestroyRef);
    // Only the history is read here, since the balance listens to this topic itself. Each
    // subscription returns its own end, which `onDestroy` calls; without that, a closed page would
    // go on reading.
    destroyed.onDestroy(inject(EventBus).subscribe('wallet:changed', () => void this.notifs.refresh()));
    destroyed.onDestroy(inject(AppWindow).onLeaveBackground(read));
    // Wrapped in a function, so that `readAgain` keeps its `this`.
    destroyed.onDestroy(inject(Network).onConnect(() => this.readAgain()));
  }

  /** Whatever has failed. */
  protected readAgain(): void {
    // Balance and history are checked apart: if only the history failed, the balance isn't asked
    // for again.
    if (this.balance.hasFailed()) void this.balance.refresh();
    if (this.notifs.state() === 'failed') void this.notifs.load();
  }

  protected topUpWallet(): void {
    void this.money.addCash();
  }

  protected withdraw(): void {
    // The sheet's code is imported only when the panel is opened, so the page loads without it.
    void this.layers.open('payout', () => import('../payout-sheet/payout-sheet.component').then(m => m.PayoutSheetComponent));
  }
}

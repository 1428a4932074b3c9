import { Component, inject } from '@angular/core';
import { IonButton, IonContent, IonSkeletonText, type ViewWillEnter } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AppHeaderComponent } from '../../shell/shared/app-header/app-header.component';
import { AmountPipe } from '../../ui/amount.pipe';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { Balance } from '../shared/balance.service';
import { MoneyPanels } from '../shared/money-panels.service';
import { WaitingCreditComponent } from '../shared/waiting-credit/waiting-credit.component';

/** The balance, and the way to add to it. */
@Component({
  selector: 'page-wallet',
  imports: [AmountPipe, AppHeaderComponent, FailurePanelComponent, IonButton, IonContent, IonSkeletonText, TranslatePipe, WaitingCreditComponent],
  templateUrl: './wallet.page.html',
  styleUrl: './wallet.page.css',
})
export class WalletPage implements ViewWillEnter {
  private readonly money = inject(MoneyPanels);
  protected readonly balance = inject(Balance);

  ionViewWillEnter(): void {
    void this.balance.refresh();
  }

  protected topUpWallet(): void {
    void this.money.addCash();
  }
}

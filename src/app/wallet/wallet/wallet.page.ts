import { Component, computed, DestroyRef, inject, resource } from '@angular/core';
import { IonButton, IonContent, IonSkeletonText, type ViewWillEnter } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { EventBus } from '../../core/event-bus';
import { ApiWallet } from '../../core/requests/api-wallet';
import { AppHeaderComponent } from '../../shell/shared/app-header/app-header.component';
import { AmountPipe } from '../../ui/amount.pipe';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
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
  private readonly api = inject(ApiWallet);
  private readonly bus = inject(EventBus);
  private readonly money = inject(MoneyPanels);
  protected readonly summary = resource({ loader: () => this.api.getWallet() });
  protected readonly wallet = computed(() => this.summary.hasValue() ? this.summary.value() : null);

  constructor() {
    for (const topic of ['wallet:update', 'wallet:reload'] as const) {
      inject(DestroyRef).onDestroy(this.bus.subscribe(topic, () => this.summary.reload()));
    }
  }

  ionViewWillEnter(): void {
    this.summary.reload();
  }

  protected topUpWallet(): void {
    void this.money.addCash();
  }
}

import { Component, computed, DestroyRef, inject, resource } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { TranslatePipe } from '@ngx-translate/core';
import { EventBus } from '../../core/event-bus';
import { ApiWallet } from '../../core/requests/api-wallet';
import { AmountPipe } from '../../ui/amount.pipe';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { MoneyPanels } from '../shared/money-panels.service';

/** The balance is too low for a connection: shows it, and leads to the sheet that adds credit. */
@Component({
  selector: 'wallet-panel',
  imports: [AmountPipe, IonButton, IonSkeletonText, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'portfel' | translate">
      @if ((balance() ?? 0) < LEAST) {
        <p>{{ 'wallet0value' | translate }} <b>{{ 'doladuj' | translate }}</b></p>
      }
      <div>
        <span class="soft">{{ 'stanKonta' | translate }}</span>
        @if (balance() !== null) {
          <strong dir="ltr">{{ '$' }}{{ balance() | amount }}</strong>
        } @else if (wallet.error()) {
          <button type="button" (click)="wallet.reload()">{{ 'odswiez' | translate }}</button>
        } @else {
          <ion-skeleton-text animated />
        }
        <ion-button class="main-action" (click)="money.addCash()">{{ 'doladuj' | translate }}</ion-button>
      </div>
    </app-sheet>
  `,
  styles: `
    p {
      margin: 8px 8px 16px;
      line-height: 1.5;
      text-align: center;
    }
    div {
      display: grid;
      justify-items: center;
      gap: 8px;
      padding: 20px;
      border-radius: var(--drovo-radius);
      background: var(--drovo-field);
    }
    strong {
      font-size: 30px;
    }
    ion-skeleton-text {
      width: 100px;
      height: 30px;
    }
    button {
      min-height: var(--drovo-touch);
      border: 0;
      background: none;
      color: var(--drovo-link);
      font: inherit;
    }
    ion-button {
      width: min(100%, 280px);
      margin-top: 8px;
    }
  `,
})
export class WalletPanelComponent {
  /** Dollars with which a connection can begin. */
  protected readonly LEAST = 1;
  private readonly api = inject(ApiWallet);
  protected readonly money = inject(MoneyPanels);
  protected readonly wallet = resource({ loader: () => this.api.getWallet() });
  protected readonly balance = computed(() => {
    if (!this.wallet.hasValue()) return null;
    const { value, value_promo } = this.wallet.value().wallet;
    return Number(value) + Number(value_promo ?? 0);
  });

  constructor() {
    inject(DestroyRef).onDestroy(inject(EventBus).subscribe('bottom:wallet:update', () => this.wallet.reload()));
  }
}

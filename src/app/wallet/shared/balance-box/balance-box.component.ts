import { Component, inject, linkedSignal } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { walletOutline } from 'ionicons/icons';
import { UserProvider } from '../../../core/users/user-provider';
import { AmountPipe } from '../../../ui/amount.pipe';
import { Balance } from '../balance.service';
import { MoneyPanels } from '../money-panels.service';

/** The balance at a glance, and the way to the wallet. */
@Component({
  selector: 'balance-box',
  imports: [AmountPipe, IonButton, IonIcon, TranslatePipe],
  template: `
    <p>
      <small class="soft">{{ 'stanKonta' | translate }}</small>
      <strong><bdi dir="ltr">{{ '$' }}{{ walletValue() | amount }}</bdi></strong>
      @if (balance.cents()?.promo; as promo) {
        <small class="promo"><bdi dir="ltr">+ {{ '$' }}{{ promo / 100 | amount }}</bdi></small>
      }
    </p>
    <ion-button class="main-action in-row" (click)="money.openWallet()">
      <ion-icon slot="start" [icon]="icon" aria-hidden="true" />
      {{ 'mojPortfel' | translate }}
    </ion-button>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: 12px;
      padding: 12px 16px;
      border-radius: var(--drovo-radius);
      background: var(--drovo-field);
    }
    p {
      display: grid;
      margin: 0;
    }
    ion-button {
      margin-inline-start: auto;
    }
    small {
      font-size: 14px;
    }
    strong {
      font-size: 24px;
      font-variant-numeric: tabular-nums;
    }
    .promo {
      color: var(--drovo-active-text);
    }
  `,
})
export class BalanceBoxComponent {
  protected readonly balance = inject(Balance);
  protected readonly money = inject(MoneyPanels);
  protected readonly icon = walletOutline;
  private readonly user = inject(UserProvider).currentUser;
  /** Dollars, as last known: the account brings them along before anybody has read the balance. */
  protected readonly walletValue = linkedSignal<{ main: number } | null, number | undefined>({
    source: this.balance.cents,
    computation: (money, previous) => money ? money.main / 100 : previous?.value ?? this.user().wallet?.value,
  });
}

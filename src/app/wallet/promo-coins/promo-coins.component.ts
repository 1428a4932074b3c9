import { Component, inject, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { UserProvider } from '../../core/users/user-provider';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { NearDirective } from '../../ui/near.directive';
import { PagedRows } from '../../ui/paged-rows';
import { SheetComponent } from '../../ui/sheet/sheet.component';

/** What the user was given promo coins for. Opening it marks them as read. */
@Component({
  selector: 'promo-coins',
  imports: [FailurePanelComponent, IonSpinner, NearDirective, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'promoCoin' | translate">
      <ul>
        @for (coin of promoCoins.rows(); track coin.id) {
          @let item = coin.promo_coin_object;
          <li class="list-row">
            <img [src]="item.path ?? 'assets/logo.svg'" alt="" />
            <span class="text">
              <b [style.color]="item.color">{{ item.title }}</b>
              <small>{{ coin.ago }}</small>
            </span>
            <strong><bdi dir="ltr">+ {{ coin.value }}</bdi></strong>
          </li>
        }
      </ul>
      @switch (promoCoins.state()) {
        @case ('complete') {}
        @case ('failed') { <app-failure-panel (retry)="promoCoins.load()" /> }
        @default {
          <p (near)="promoCoins.next()" [after]="promoCoins.state()"><ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" /></p>
        }
      }
      @if (sumPromoCoins(); as sum) {
        <footer>{{ 'sumaPromo' | translate }}: <strong>{{ sum }}</strong></footer>
      }
    </app-sheet>
  `,
  styles: `
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    img {
      flex: none;
      width: 40px;
      height: 40px;
      border-radius: 50%;
      object-fit: cover;
    }
    .text b {
      white-space: normal;
    }
    strong {
      color: var(--drovo-promo);
    }
    p {
      text-align: center;
    }
    footer {
      padding-top: 12px;
      text-align: end;
    }
  `,
})
export class PromoCoinsComponent {
  private readonly user = inject(UserProvider);
  protected readonly sumPromoCoins = signal(0);
  protected readonly promoCoins = new PagedRows(async page => {
    const reply = await this.user.getPromoCoins(page);
    this.sumPromoCoins.set(reply.sum_promo_coins);
    return reply.promo_coins;
  }, coin => coin.id);

  constructor() {
    void this.promoCoins.restart();
    if (this.user.promoCoinCounter() > 0) void this.markRead().catch(() => undefined);
  }

  private async markRead(): Promise<void> {
    await this.user.promoCoinsReaded();
    this.user.promoCoinCounter.set(0);
  }
}

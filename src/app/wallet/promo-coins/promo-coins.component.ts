/*
 * Shows the promo coins in a sheet, page by page, with their sum at the foot. Whoever opens it
 * hands in the first page, so no request is needed for that one; later pages come from ApiEarnings
 * as the marker below the list comes near. The sum is read from the first page alone, since later
 * replies are typed with rows only.
 */
import { Component, inject, input, type OnInit } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { PromoCoinPage } from '@contract/replies';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { NearDirective } from '../../ui/near.directive';
import { PagedRows } from '../../ui/paged-rows';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { ApiEarnings } from '../api-earnings';

/**
 * Places are counted in steps of this number, so a page from the backend mustn't be longer, or its
 * last places would also occur on the next page.
 */
const PAGE = 20;

/** What the user was given promo coins for. */
@Component({
  selector: 'promo-coins',
  imports: [FailurePanelComponent, IonSpinner, NearDirective, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'promoCoin' | translate">
      <ul>
        @for (coin of promoCoins.rows(); track coin.place) {
          @let item = coin.promo_coin_object;
          <li class="list-row">
            <img [src]="item.path ?? 'assets/logo.svg'" alt="" />
            <span class="text">
              <b [class.coloured]="item.color" [style.--given]="item.color">{{ item.title }}</b>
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
      <footer>{{ 'sumaPromo' | translate }}: <strong>{{ first().sum_promo_coins }}</strong></footer>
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
    /* Whatever colour comes from the backend can be read on light and dark. */
    .coloured {
      color: color-mix(in srgb, var(--given) 60%, var(--drovo-text));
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
export class PromoCoinsComponent implements OnInit {
  private readonly api = inject(ApiEarnings);
  /** Comes with the earnings. */
  readonly first = input.required<PromoCoinPage>();
  /**
   * The place is worked out from page and index: the fourth coin of page 2 gets 20 * 2 + 3 = 43.
   * Page 1 covers 20 to 39, so the keys of different pages stay apart.
   */
  protected readonly promoCoins = new PagedRows(async page => {
    const { promo_coins } = page === 1 ? this.first() : await this.api.getPromoCoins(page);
    // They have no id.
    return promo_coins.map((coin, index) => ({ ...coin, place: PAGE * page + index }));
  }, coin => coin.place, PAGE);

  /**
   * The required input can't be read in the constructor yet, and the loader needs it for page 1.
   */
  ngOnInit(): void {
    void this.promoCoins.restart();
  }
}

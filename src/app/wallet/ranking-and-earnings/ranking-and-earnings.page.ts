/*
 * Shows either the earnings or the news, under a header that matches, as moduleName says. Only the
 * chosen side is created, so the other one loads nothing. Each side is handed its own input: the
 * message goes to the news, promoCoins to the earnings.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { barChartOutline, trophyOutline } from 'ionicons/icons';
import { UserProvider } from '../../core/users/user-provider';
import { NativeBridge } from '../../platform/native-bridge';
import { AppHeaderComponent } from '../../shell/shared/app-header/app-header.component';
import { CountBadgeComponent } from '../../ui/count-badge/count-badge.component';
import { DrovoNewsComponent } from '../drovo-news/drovo-news.component';
import { EarningsContentComponent } from '../earnings-content/earnings-content.component';

/** One's earnings, or the news. */
@Component({
  selector: 'page-ranking-and-earnings',
  imports: [AppHeaderComponent, CountBadgeComponent, DrovoNewsComponent, EarningsContentComponent, IonContent, IonIcon, TranslatePipe],
  template: `
    @if (moduleName() === 'ranking') {
      <app-header [pageTitle]="'DrovoNews' | translate">
        <span class="icon-button"><ion-icon [icon]="icons.trophyOutline" aria-hidden="true" /><count-badge [count]="unread()" /></span>
      </app-header>
      <ion-content><drovo-news class="narrow" [message]="message()" /></ion-content>
    } @else {
      <app-header [pageTitle]="'zarobki' | translate">
        <span class="icon-button"><ion-icon [icon]="icons.barChartOutline" aria-hidden="true" /></span>
      </app-header>
      <ion-content><earnings-content class="narrow" [promoCoins]="promoCoins()" /></ion-content>
    }
  `,
  styles: `
    span {
      position: relative;
    }
  `,
})
export class RankingAndEarningsPage {
  /**
   * Only 'ranking' leads to the news; the template treats everything else as earnings.
   */
  readonly moduleName = input<'earnings' | 'ranking'>('earnings');
  /** A message that opens with the news. */
  readonly message = input<number>();
  /** Their list opens with the earnings. */
  readonly promoCoins = input(false);
  /**
   * This is the signal of UserProvider itself, not a copy of its number, so the badge follows each
   * change.
   */
  protected readonly unread = inject(UserProvider).fastMessageCounter;
  protected readonly icons = { barChartOutline, trophyOutline };

  /**
   * Runs once for each page created and doesn't look at moduleName: the notices of both sides are
   * cleared, whichever is shown.
   */
  constructor() {
    const native = inject(NativeBridge);
    // The phone's notices about what is read here.
    for (const notice of ['ranking_messages', 'promo_coin_messages', 1212, 1313] as const) native.clearNotice(notice);
  }
}

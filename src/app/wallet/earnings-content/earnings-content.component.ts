/*
 * Loads the ranking content, takes the last month from it and then fetches the earnings of that
 * month; each step waits for the value before it. Writing another month fetches anew, and a
 * 'wallet:changed' event reads the same month again. The promo coins and the transactions open as
 * layers that are imported on demand and are handed data already loaded here.
 */
import { afterRenderEffect, Component, computed, DestroyRef, effect, ElementRef, inject, input, linkedSignal, resource, untracked } from '@angular/core';
import { IonSkeletonText, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { EarningsMonth } from '@contract/replies';
import { EventBus } from '../../core/events/event-bus';
import { MonthPipe } from '../../core/language/month.pipe';
import { Layers } from '../../core/panels/layers';
import { UserProvider } from '../../core/users/user-provider';
import { AmountPipe } from '../../ui/amount.pipe';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { ApiEarnings } from '../api-earnings';
import { EarningsChartComponent } from '../earnings-chart/earnings-chart.component';
import { RatingBoxComponent } from '../rating-box/rating-box.component';
import { BalanceBoxComponent } from '../shared/balance-box/balance-box.component';
import { Balance } from '../shared/balance.service';
import { WeekSummaryComponent } from '../week-summary/week-summary.component';

/** What a month has brought, week by week, beside the balance and the rating. Of quick choices the last one counts. */
@Component({
  selector: 'earnings-content',
  imports: [
    AmountPipe, BalanceBoxComponent, EarningsChartComponent, FailurePanelComponent, IonSkeletonText, IonSpinner, MonthPipe,
    RatingBoxComponent, TranslatePipe, WeekSummaryComponent,
  ],
  templateUrl: './earnings-content.component.html',
  styleUrl: './earnings-content.component.css',
})
export class EarningsContentComponent {
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiEarnings);
  private readonly layers = inject(Layers);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Their list opens at once. */
  readonly promoCoins = input(false);

  protected readonly content = resource({ loader: () => this.api.getRankingContent() });
  /**
   * Stays undefined until the content is there, which keeps the earnings request from starting.
   * The hasValue check comes first because value() throws after a failed load.
   */
  protected readonly month = linkedSignal<EarningsMonth | undefined>(() => this.content.hasValue() ? this.content.value().months_years_response.at(-1) : undefined);
  protected readonly earnings = resource({
    params: () => this.month(), loader: ({ params: { year, month } }) => this.api.getTransactionForYearMonth(year, month),
  });
  /**
   * A reload keeps the old value while it runs and then gives an equal label, so this signal
   * doesn't change and the chosen week isn't reset.
   */
  private readonly currentWeek = computed(() => this.earnings.hasValue() ? this.earnings.value().current_week : undefined);
  /** Its label. The same month read once more leaves the choice as it is. */
  protected readonly week = linkedSignal(() => this.currentWeek());
  protected readonly unreadCoins = this.user.promoCoinCounter;
  /**
   * Counts as read while the content is unknown, so nothing is taken for unread too early.
   */
  protected readonly wereCoinsRead = linkedSignal(() => !this.content.hasValue() || this.content.value().promo_coin_response.was_read);

  constructor() {
    void inject(Balance).refresh();
    inject(DestroyRef).onDestroy(inject(EventBus).subscribe('wallet:changed', () => void this.earnings.reload()));
    afterRenderEffect(() => {
      // Reading the month ties the effect to it. It has to run after rendering, when the pressed
      // button is already the new one.
      if (this.month()) this.element.querySelector('.months [aria-pressed=true]')?.scrollIntoView({ inline: 'center', block: 'nearest' });
    });
    effect(() => {
      // Without untracked, the counters read in openPromoCoin would become dependencies, and a
      // later change of them would open the list again.
      if (this.content.hasValue() && this.promoCoins()) untracked(() => this.openPromoCoin());
    });
  }

  /** Marks them as read. */
  protected openPromoCoin(): void {
    if (!this.content.hasValue()) return;
    // Has to come before the two writes below, which make the condition false. A failed request is
    // passed over, and the coins still count as read here.
    if (this.unreadCoins() || !this.wereCoinsRead()) this.api.promoCoinsReaded().catch(() => undefined);
    this.wereCoinsRead.set(true);
    this.unreadCoins.set(0);
    void this.layers.open('promo-coins', () => import('../promo-coins/promo-coins.component').then(m => m.PromoCoinsComponent),
      { inputs: { first: this.content.value().promo_coin_response } });
  }

  protected openConnections(): void {
    if (!this.earnings.hasValue()) return;
    // Hands over the transactions of this moment; a later reload doesn't reach the open list.
    void this.layers.open('month-history', () => import('../month-history/month-history.component').then(m => m.MonthHistoryComponent),
      { inputs: { transactions: this.earnings.value().transactions } });
  }
}

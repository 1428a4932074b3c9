/*
 * Gathers the requests about the ranking, the monthly earnings and the promo coins, all sent
 * through the authenticated calls of ApiService. Nothing is kept or caught here, so callers hold
 * the results and handle failures themselves.
 */
import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { CounterReply, EarningsMonth, MonthEarnings, PromoCoinPage, RankingReply, RankingSummary, WeekSummary } from '@contract/replies';
import { accepted, ApiService, query } from '../core/requests/api.service';

/** The own ranking, earnings and promo coins. */
@Service()
export class ApiEarnings {
  private readonly api = inject(ApiService);

  ranking = () => this.api.getAuthenticated<RankingSummary>('/ranking/');
  getRankingContent = () => this.api.getAuthenticated<RankingReply>('/my-account/page/ranking');
  getMonthsYearsOfDrovante = () => this.api.getAuthenticated<EarningsMonth[]>('/ranking/months-years');
  /**
   * Year and month go into the path as they are; only the week label of the summary is encoded.
   */
  getTransactionForYearMonth = (year: number, month: string) =>
    this.api.getAuthenticated<MonthEarnings>(`/ranking/transactions/${year}/${month}`);
  /** `week` is a label of the month's chart, such as "8-14". */
  getWeekSummary = (year: number, month: string, week: string) =>
    this.api.getAuthenticated<WeekSummary>(`/ranking/summary/${year}/${month}/${encodeURIComponent(week)}`);

  /**
   * Typed with the rows alone, so the sum has to come from the page that arrives with the ranking
   * content.
   */
  getPromoCoins = (page: number) => this.api.getAuthenticated<Pick<PromoCoinPage, 'promo_coins'>>(`/user/promo-coin/${query({ page })}`);
  promoCoinsReaded = () => this.api.postAuthenticated<Reply>('/user/promo-coin/read').then(accepted);
  promoCoinUnreadCounter = () => this.api.getAuthenticated<CounterReply>('/user/promo-coin/check-unread').then(reply => reply.counter);
}

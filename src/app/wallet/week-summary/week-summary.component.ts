import { Component, computed, DestroyRef, inject, input, resource } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { EarningsMonth } from '@contract/replies';
import { EventBus } from '../../core/events/event-bus';
import { MonthPipe } from '../../core/language/month.pipe';
import { AmountPipe } from '../../ui/amount.pipe';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { ApiEarnings } from '../api-earnings';

/** What a week's earnings are made of. */
@Component({
  selector: 'week-summary',
  imports: [AmountPipe, FailurePanelComponent, IonSkeletonText, MonthPipe, TranslatePipe],
  template: `
    <h2>
      <span>{{ month().month | month }} <bdi dir="ltr">{{ week() }}</bdi></span>
      @if (summary.hasValue()) {
        <strong><bdi dir="ltr">{{ '$' }} {{ summary.value().sum_total | amount }}</bdi></strong>
      }
    </h2>
    @if (summary.error()) {
      <app-failure-panel (retry)="summary.reload()" />
    } @else if (summary.hasValue()) {
      <dl class="sums">
        @for (row of rows(); track row.label) {
          <div><dt>{{ row.label | translate }}</dt><dd><bdi dir="ltr">{{ row.sign }}{{ '$' }} {{ row.sum | amount }}</bdi></dd></div>
        }
        <div class="total"><dt>{{ 'dochod' | translate }}</dt><dd><bdi dir="ltr">{{ '$' }} {{ summary.value().sum_total | amount }}</bdi></dd></div>
      </dl>
      <dl class="sums">
        <div><dt>{{ 'promoCoin' | translate }}</dt><dd>{{ summary.value().sum_promo_coin }}</dd></div>
      </dl>
    } @else {
      <ion-skeleton-text animated />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 12px;
    }
    h2 {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
      gap: 12px;
      margin: 8px 0 0;
      font-size: 17px;
    }
    strong {
      font-size: 24px;
      font-variant-numeric: tabular-nums;
    }
    .total {
      font-weight: 700;
    }
    ion-skeleton-text {
      --border-radius: var(--drovo-radius);
      height: 350px;
      margin: 0;
    }
  `,
})
export class WeekSummaryComponent {
  private readonly api = inject(ApiEarnings);
  readonly month = input.required<EarningsMonth>();
  /** Its label; nothing while the month is read. */
  readonly week = input<string>();
  protected readonly summary = resource({
    params: () => {
      const week = this.week();
      return week ? { ...this.month(), week } : undefined;
    },
    loader: ({ params: { year, month, week } }) => this.api.getWeekSummary(year, month, week),
  });
  protected readonly rows = computed(() => {
    if (!this.summary.hasValue()) return [];
    const sums = this.summary.value();
    return [
      { label: 'drovanteVideo', sign: '+ ', sum: sums.sum_drovante_video },
      { label: 'Drovo NOW', sign: '+ ', sum: sums.sum_drovante_person },
      { label: 'tip', sign: '+ ', sum: sums.sum_tip },
      ...sums.sum_send_cash ? [{ label: 'przelewSrodkow', sign: '+ ', sum: sums.sum_send_cash }] : [],
      { label: 'programPremiowy', sign: '+ ', sum: sums.sum_affiliate },
      { label: 'drovanteOplata', sign: '- ', sum: sums.sum_provision },
    ];
  });

  constructor() {
    inject(DestroyRef).onDestroy(inject(EventBus).subscribe('wallet:changed', () => void this.summary.reload()));
  }
}

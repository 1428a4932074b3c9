/*
 * Turns a ranking summary into a number, a share of filled stars and a colour class, and lists the
 * counts behind them. All of it is derived from the one input, so a new summary updates everything
 * together.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { RankingSummary } from '@contract/replies';

/**
 * The highest rating. The label for screen readers has its own '/6', which has to change along
 * with it.
 */
const MOST = 6;

/** The average of six stars, on the colour that it stands for, and what it rests on. */
@Component({
  selector: 'rating-box',
  imports: [DecimalPipe, TranslatePipe],
  template: `
    <p [attr.aria-label]="('ocena' | translate) + ' ' + rating() + '/6'">
      <strong>{{ rating() }}</strong>
      <span class="stars" dir="ltr" [style.--filled.%]="filled()"></span>
    </p>
    <dl>
      <div><dt>{{ 'ocenionePolaczenia' | translate }}</dt><dd>{{ ranking().rated_connections | number }}</dd></div>
      <div><dt>{{ 'gwiazdek6' | translate }}</dt><dd>{{ ranking().stars6 | number }}</dd></div>
      <div><dt>{{ 'wszystkiePolaczenia' | translate }}</dt><dd>{{ ranking().all_connections | number }}</dd></div>
    </dl>
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;
      gap: 12px 20px;
      padding: 16px;
      border-radius: var(--drovo-radius);
      color: var(--drovo-on-brand);
    }
    :host(.good) {
      background: var(--drovo-yes);
    }
    :host(.fair) {
      background: var(--drovo-fair);
    }
    :host(.poor) {
      background: var(--drovo-no);
    }
    p {
      display: grid;
      justify-items: center;
      margin: 0;
    }
    strong {
      font-size: 34px;
      line-height: 1.2;
    }
    .stars {
      --full: var(--drovo-on-brand);
      --empty: color-mix(in srgb, var(--drovo-on-brand) 35%, transparent);
    }
    dl {
      flex: 1 1 150px;
      margin: 0;
      font-size: 14px;
      line-height: 1.6;
    }
    div {
      display: flex;
      justify-content: space-between;
      gap: 12px;
    }
    dd {
      margin: 0;
      font-weight: 700;
    }
  `,
  host: { '[class]': 'tone()' },
})
export class RatingBoxComponent {
  /**
   * Until loaded is set, or when the rating rounds to 0, the number below falls back to 6;
   * otherwise 4.27 becomes 4.3.
   */
  readonly ranking = input.required<RankingSummary>();
  /** To one decimal. Whom nobody has rated yet starts with all six. */
  protected readonly rating = computed(() => (this.ranking().loaded && Math.round(10 * this.ranking().rating) / 10) || MOST);
  /**
   * Uses the unrounded rating: 4.5 fills 100 * 4.5 / 6 = 75 percent. Without rated connections the
   * stars stay empty, while the number shows what rating gives.
   */
  protected readonly filled = computed(() => this.ranking().rated_connections ? 100 * this.ranking().rating / MOST : 0);
  /**
   * Goes by the rounded number: 3.96 counts as 4 and is good, 1.94 counts as 1.9 and is poor.
   */
  protected readonly tone = computed(() => this.rating() >= 4 ? 'good' : this.rating() >= 2 ? 'fair' : 'poor');
}

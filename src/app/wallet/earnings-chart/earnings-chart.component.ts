/*
 * Draws the weeks of a month as bars on a logarithmic scale, above a row of buttons that choose
 * the same weeks. An effect after rendering reads the signals, creates the chart the first time
 * and updates it from then on. A tap on a bar or a button writes the label into selected, which
 * runs the effect again and recolours the bars. The canvas is hidden from screen readers, so the
 * buttons are the accessible way to choose.
 */
import { afterRenderEffect, Component, computed, DestroyRef, type ElementRef, inject, input, model, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BarController, BarElement, CategoryScale, Chart, type ChartOptions, LogarithmicScale, Tooltip } from 'chart.js';
import type { MonthEarnings } from '@contract/replies';
import { AmountPipe } from '../../ui/amount.pipe';

// Chart.js finds only registered parts; without the bar controller or the logarithmic scale,
// creating the chart would throw.
Chart.register(BarController, BarElement, CategoryScale, LogarithmicScale, Tooltip);

/** Room for the marks of the value axis, in px. The buttons below the bars begin there, too. */
const AXIS_PX = 44;
const WEEKS = ['1-7', '8-14', '15-21', '22-28', '29-31'].map(label => ({ label, value: 0 }));

/** A month's earnings by week. A tap on a bar, or on the days below it, chooses that week. */
@Component({
  selector: 'earnings-chart',
  imports: [TranslatePipe],
  template: `
    <div class="plot">
      <canvas #canvas aria-hidden="true"></canvas>
      @if (weeks() && isEmpty()) {
        <p role="status" dir="auto">{{ 'brakDanych' | translate }}</p>
      }
    </div>
    <div class="weeks">
      @for (week of shown(); track week.label) {
        <button type="button" [attr.aria-pressed]="week.label === selected()" [disabled]="!weeks()" (click)="selected.set(week.label)">{{ week.label }}</button>
      }
    </div>
  `,
  styles: `
    .plot {
      position: relative;
      height: 180px;
    }
    p {
      position: absolute;
      inset: 0;
      display: grid;
      place-items: center;
      margin: 0;
      color: var(--drovo-text-soft);
    }
    .weeks {
      display: grid;
      grid-auto-columns: minmax(0, 1fr);
      grid-auto-flow: column;
      padding-left: ${AXIS_PX}px;
    }
    button {
      height: var(--drovo-touch);
      padding: 0;
      color: var(--drovo-text-soft);
      font-size: 12px;
    }
    [aria-pressed='true'] {
      color: var(--drovo-link);
      font-weight: 700;
    }
  `,
  host: { dir: 'ltr' },
})
export class EarningsChartComponent {
  /** Nothing while they aren't known. */
  readonly weeks = input<MonthEarnings['chart']['weeks']>();
  /** The label of a week. */
  readonly selected = model<string>();
  protected readonly shown = computed(() => this.weeks() ?? WEEKS);
  /**
   * Also true while the weeks are unknown, which is why the template asks for weeks() too before
   * it says that there is no data.
   */
  protected readonly isEmpty = computed(() => this.shown().every(({ value }) => !value));
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private chart?: Chart<'bar', number[], string>;

  constructor() {
    // The canvas has to exist before it can be drawn on. The signals that draw reads, directly or
    // through options, decide when it runs again.
    afterRenderEffect(() => this.draw());
    inject(DestroyRef).onDestroy(() => this.chart?.destroy());
  }

  private draw(): void {
    const canvas = this.canvas().nativeElement;
    const styles = getComputedStyle(canvas);
    // A canvas can't resolve CSS variables, so their current values are read from its computed
    // style.
    const colour = (name: string): string => styles.getPropertyValue(`--drovo-${name}`);
    const colours = this.shown().map(({ label }) => colour(label === this.selected() ? 'light-blue' : 'blue'));
    const data = {
      labels: this.shown().map(({ label }) => label),
      datasets: [{ data: this.shown().map(({ value }) => value), backgroundColor: colours, borderRadius: { topLeft: 8, topRight: 8 } }],
    };
    const options = { ...this.options(colour('chart-grid'), colour('text-soft')), font: { family: styles.fontFamily } };
    if (!this.chart) this.chart = new Chart(canvas, { type: 'bar', data, options });
    else {
      // The assignment goes through the setters of Chart. Keeping the same chart lets update()
      // animate from the old bars to the new ones.
      Object.assign(this.chart, { data, options });
      this.chart.update();
    }
  }

  private options(grid: string, text: string): ChartOptions<'bar'> {
    // With 25 as the smallest earnings, log10 is about 1.4; less 1 and rounded up that is 1, so
    // the axis starts at 10. Weeks of 0 are left out of this. A month without earnings would leave
    // Math.min nothing to compare, so it gets fixed limits instead.
    const isEmpty = this.isEmpty();
    return {
      animation: { duration: 300 },
      maintainAspectRatio: false,
      layout: { padding: { top: 10 } },
      events: ['click'],
      // The whole column takes the tap: a week without earnings has no bar.
      interaction: { mode: 'index', intersect: false },
      onClick: (_event, [bar]) => {
        // A tap may meet no column, and before the weeks are known the bars have no entry behind
        // them. Neither chooses anything.
        const week = bar && this.weeks()?.[bar.index];
        if (week) this.selected.set(week.label);
      },
      plugins: {
        tooltip: { displayColors: false, callbacks: { title: () => '', label: ({ raw }) => `$${new AmountPipe().transform(raw as number)}` } },
      },
      scales: {
        x: { display: false },
        y: {
          type: 'logarithmic',
          // There is no logarithm of nothing: the foot is a power of ten below the shortest bar.
          min: isEmpty ? 1 : 10 ** Math.ceil(Math.log10(Math.min(...this.shown().flatMap(({ value }) => value || []))) - 1),
          max: !isEmpty ? undefined : this.weeks() ? 1000 : 100,
          border: { display: false },
          grid: { color: grid },
          ticks: { color: text, callback: value => Number(value) ? String(Math.round(10 * Number(value)) / 10) : '' },
          afterFit: axis => {
            axis.width = AXIS_PX;
          },
          // The foot, the top, and what lies halfway between them.
          afterBuildTicks: axis => {
            const marks = axis.ticks.map(({ value }) => value);
            // Of five marks, index 5 - 1 - 3 = 1 is taken. A single mark gives -1, where there is
            // no entry, and the next line puts 0 there.
            const middle = marks.length - 1 - Math.round(marks.length / 2);
            // A logarithmic scale places 0 at its minimum, and the tick callback leaves its label
            // blank.
            axis.ticks = [0, ...isEmpty ? [] : [marks[middle] ?? 0], marks.at(-1) ?? 0].map(value => ({ value }));
          },
        },
      },
    };
  }
}

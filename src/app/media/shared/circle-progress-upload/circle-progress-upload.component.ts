import { Component, computed, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular';

/** How far an upload is, as a ring with its per cent; a loader while nobody can tell, or the server works on the file. */
@Component({
  selector: 'circle-progress-upload',
  imports: [IonSpinner],
  template: `
    @if (isLoading()) {
      <ion-spinner name="crescent" />
    } @else {
      <svg [attr.width]="size()" [attr.height]="size()" aria-hidden="true">
        <circle
          cx="50%"
          cy="50%"
          [attr.r]="size() / 2 - 3"
          pathLength="100"
          [style.stroke-dashoffset]="100 - percent()"
          [class.begun]="percent() > 0"
        />
      </svg>
      <span>{{ percent() }}%</span>
    }
  `,
  host: { 'role': 'progressbar', '[attr.aria-valuenow]': 'isLoading() ? null : percent()' },
  styles: `
    :host {
      display: grid;
      place-items: center;
      width: 64px;
      height: 64px;
    }
    :host > * {
      grid-area: 1 / 1;
    }
    ion-spinner {
      width: 100%;
      height: 100%;
      --color: var(--drovo-blue);
    }
    svg {
      transform: rotate(-90deg);
    }
    circle {
      fill: none;
      stroke: transparent;
      stroke-width: 5px;
      stroke-dasharray: 100 100;
      transition: stroke-dashoffset 350ms;
    }
    .begun {
      stroke: var(--drovo-blue);
    }
    span {
      color: var(--drovo-on-media);
      font-size: 12px;
      font-weight: 700;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class CircleProgressUploadComponent {
  /** Below 0 when the size of the file isn't known. */
  readonly percentValue = input(0);
  readonly indeterminate = input(false);
  readonly smaller = input(false);

  protected readonly percent = computed(() => Math.min(100, Math.round(this.percentValue())));
  protected readonly isLoading = computed(() => this.indeterminate() || this.percentValue() < 0);
  protected readonly size = computed(() => this.smaller() ? 50 : 64);
}

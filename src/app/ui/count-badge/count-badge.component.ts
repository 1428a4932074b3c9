/*
 * Shows a number in a small pill, or nothing at zero and below. The template loops over a list of
 * one number, tracked by the number itself, so a change replaces the element and its animation
 * starts afresh.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** How much is unread, at the upper end of the sign that it stands in. Nothing when all was read. */
@Component({
  selector: 'count-badge',
  imports: [TranslatePipe],
  template: `
    <!-- Drawn anew with each number, so that it beats when something arrives. -->
    @for (shown of count() > 0 ? [count()] : []; track shown) {
      <b role="img" [attr.aria-label]="shown + ' ' + ('nieprzeczytane' | translate)">{{ shown > 99 ? '99+' : shown }}</b>
    }
  `,
  styles: `
    :host {
      position: absolute;
      inset-block-start: 3px;
      inset-inline-start: 25px;
    }
    b {
      display: block;
      min-width: 18px;
      padding-inline: 5px;
      border-radius: var(--drovo-radius-pill);
      outline: 2px solid var(--drovo-surface);
      background: var(--drovo-no);
      color: var(--drovo-on-brand);
      font-size: 12px;
      line-height: 18px;
      text-align: center;
      animation: beat 800ms;
    }
    @keyframes beat {
      20%,
      60% {
        transform: scale(1.3);
      }
      40% {
        transform: none;
      }
    }
  `,
})
export class CountBadgeComponent {
  /**
   * Up to 99 it is drawn as it is; 100 becomes "99+", while the label for screen readers keeps the
   * full number. From 100 to 101 the text stays the same and the pill still beats, as it also does
   * when the number falls.
   */
  readonly count = input.required<number>();
}

/*
 * Draws a button wholly from its inputs and keeps no state of its own. While busy, a spinner takes
 * the icon's place and the native button is disabled, so no click arrives and press stays silent
 * until the parent lifts it.
 */
import { Component, input, output } from '@angular/core';
import { IonIcon, IonRippleEffect, IonSpinner } from '@ionic/angular';

/** A large round button with its word below. */
@Component({
  selector: 'call-button',
  imports: [IonIcon, IonRippleEffect, IonSpinner],
  template: `
    <button type="button" class="ion-activatable" [class]="tone()" [disabled]="busy()" [attr.aria-busy]="busy()" (click)="press.emit()">
      <span class="disc">
        @if (busy()) {
          <ion-spinner name="crescent" aria-hidden="true" />
        } @else {
          <ion-icon [icon]="icon()" aria-hidden="true" />
        }
        <ion-ripple-effect type="unbounded" />
      </span>
      {{ label() }}
    </button>
  `,
  styles: `
    button {
      display: grid;
      justify-items: center;
      gap: 8px;
      min-width: 88px;
      font-size: 16px;
      font-weight: 600;
      line-height: 1.3;
    }
    .disc {
      position: relative;
      display: grid;
      place-items: center;
      width: 72px;
      height: 72px;
      border-radius: 50%;
      overflow: hidden;
      background: var(--drovo-media-control);
      font-size: 34px;
      transition: transform 120ms;
    }
    button:active .disc {
      transform: scale(0.94);
    }
    button:focus-visible {
      outline: none;
    }
    button:focus-visible .disc {
      outline: 3px solid var(--drovo-on-media);
      outline-offset: 3px;
    }
    .yes .disc {
      background: var(--drovo-yes);
      animation: nudge 2.4s ease-in-out infinite;
    }
    .yes[disabled] .disc {
      animation: none;
    }
    .no .disc {
      background: var(--drovo-no);
    }
    ion-spinner {
      color: inherit;
      width: 32px;
      height: 32px;
    }
    @keyframes nudge {
      0%,
      70%,
      100% {
        transform: none;
      }
      80% {
        transform: translateY(-7px);
      }
      90% {
        transform: translateY(1px);
      }
    }
  `,
})
export class CallButtonComponent {
  readonly icon = input.required<string>();
  /**
   * Shown as given: no translation happens here.
   */
  readonly label = input.required<string>();
  /**
   * Becomes the class of the button. 'yes' colours the disc and lets it hop every 2.4 seconds
   * until it is disabled, 'no' only colours it, and the empty default keeps the common look.
   */
  readonly tone = input<'yes' | 'no' | ''>('');
  /**
   * A press doesn't set this. Whoever handles press must, or a second tap comes through while the
   * first is still at work.
   */
  readonly busy = input(false);
  readonly press = output();
}

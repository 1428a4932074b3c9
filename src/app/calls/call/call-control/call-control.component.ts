import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';

/** A round button over the picture. Its words are for screen readers and for a finger that rests on it. */
@Component({
  selector: 'call-control',
  imports: [IonIcon],
  template: `
    <button type="button" [class]="tone()" [attr.aria-label]="label()" [title]="label()" [attr.aria-pressed]="pressed()"
      [disabled]="disabled()" (click)="press.emit()">
      <ion-icon [icon]="icon()" aria-hidden="true" />
    </button>
  `,
  styles: `
    button {
      display: grid;
      place-items: center;
      width: 56px;
      height: 56px;
      border-radius: 50%;
      background: var(--drovo-media-panel);
      color: var(--drovo-on-media);
      font-size: 24px;
      transition: transform 120ms, background-color 160ms;
    }
    button:active {
      transform: scale(0.9);
    }
    button:focus-visible {
      outline: 3px solid var(--drovo-on-media);
      outline-offset: 2px;
    }
    button:disabled {
      opacity: 0.5;
    }
    button[aria-pressed='true'] {
      background: var(--drovo-on-media);
      color: var(--drovo-media);
    }
    .end {
      background: var(--drovo-no);
    }
  `,
})
export class CallControlComponent {
  readonly icon = input.required<string>();
  readonly label = input.required<string>();
  readonly tone = input<'end' | ''>('');
  readonly pressed = input<boolean>();
  readonly disabled = input(false);
  readonly press = output();
}

import { Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular';

/** Covers the screen while a long operation runs, with how far it is. */
@Component({
  selector: 'progress-bar',
  imports: [IonSpinner],
  template: `
    <ion-spinner name="crescent" />
    <div role="progressbar" [attr.aria-valuenow]="progress()"><i [style.inline-size.%]="progress()"></i></div>
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      z-index: 1000;
      background: rgb(0 0 0 / 60%);
    }
    ion-spinner {
      position: absolute;
      inset: calc(50% - 60px) 0 auto;
      width: 50px;
      height: 50px;
      margin-inline: auto;
      --color: var(--drovo-on-media);
    }
    div {
      position: absolute;
      inset: 50% 15% auto;
      padding: 3px;
      border: 1px solid var(--drovo-text-soft);
      border-radius: var(--drovo-radius-pill);
      background: var(--drovo-line);
    }
    i {
      display: block;
      min-inline-size: 15%;
      height: 8px;
      border-radius: inherit;
      background: var(--drovo-blue);
      transition: inline-size 300ms;
    }
  `,
})
export class ProgressBarComponent {
  /** Per cent. */
  readonly progress = input(0);
}

import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';

/** In place of a list that has nothing: a sign, a title, a line or two as its content, and an `ion-button` if there is something to do. */
@Component({
  selector: 'app-empty',
  imports: [IonIcon],
  template: `
    <span><ion-icon [icon]="icon()" aria-hidden="true" /></span>
    <h2>{{ title() }}</h2>
    <p class="soft"><ng-content /></p>
    <ng-content select="ion-button" />
  `,
  host: { '[style.--size.px]': 'size()' },
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 8px;
      padding: 18vh 24px 24px;
      text-align: center;
      animation: appear 300ms;
    }
    span {
      display: grid;
      place-items: center;
      width: var(--size);
      height: var(--size);
      margin-bottom: 8px;
      border-radius: 50%;
      background: var(--drovo-field);
      color: var(--drovo-text-soft);
      font-size: calc(var(--size) * 0.46);
    }
    h2,
    p {
      margin: 0;
    }
    h2 {
      font-size: 20px;
    }
    p {
      margin-bottom: 8px;
      line-height: 1.45;
    }
    p:empty {
      display: none;
    }
  `,
})
export class EmptyComponent {
  /** An outline. */
  readonly icon = input.required<string>();
  /** Ready to show. */
  readonly title = input.required<string>();
  readonly size = input(96);
}

import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { darkenStatusBar } from '../../core/panels/in-sight';

/** A picture or video over the whole screen, with the ways back and ahead below it. */
@Component({
  selector: 'media-choice',
  imports: [IonButton, TranslatePipe],
  template: `
    <main><ng-content /></main>
    <footer>
      <ion-button class="quiet" expand="block" (click)="answered.emit(false)">{{ 'anuluj' | translate }}</ion-button>
      <ion-button class="main-action" expand="block" [disabled]="!ready()" (click)="answered.emit(true)">{{ yes() | translate }}</ion-button>
    </footer>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
      background: var(--drovo-media);
      color: var(--drovo-on-media);
    }
    main {
      position: relative;
      flex: 1;
      min-height: 0;
      margin-top: var(--ion-safe-area-top);
    }
    footer {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 12px;
      padding: 12px 16px calc(12px + env(safe-area-inset-bottom));
      background: var(--drovo-surface);
    }
    ion-button {
      min-height: 50px;
      margin: 0;
      font-size: 17px;
    }
  `,
})
export class MediaChoiceComponent {
  /** Key of the dictionary. */
  readonly yes = input.required<string>();
  readonly ready = input(true);
  readonly answered = output<boolean>();

  constructor() {
    darkenStatusBar();
  }
}

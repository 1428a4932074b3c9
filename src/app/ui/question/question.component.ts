import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular';

/** The content of a small modal that asks something: the question, the blue way ahead, and the quiet way back. */
@Component({
  selector: 'app-question',
  imports: [IonButton],
  template: `
    <div class="text" role="heading" aria-level="1"><ng-content /></div>
    <ion-button class="main-action" expand="block" [disabled]="busy()" (click)="answered.emit(true)">{{ yes() }}</ion-button>
    @if (no(); as text) {
      <ion-button fill="clear" expand="block" (click)="answered.emit(false)">{{ text }}</ion-button>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: 26px 20px 10px;
      text-align: center;
    }
    .text {
      margin-bottom: 20px;
      font-size: 17px;
      line-height: 1.45;
      overflow-wrap: anywhere;
    }
    ion-button[fill='clear'] {
      --color: var(--drovo-text);
    }
  `,
})
export class QuestionComponent {
  readonly yes = input.required<string>();
  readonly no = input('');
  /** The answer is being carried out. */
  readonly busy = input(false);
  readonly answered = output<boolean>();
}

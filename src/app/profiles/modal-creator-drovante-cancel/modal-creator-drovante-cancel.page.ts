import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../ui/question/question.component';

/** Asks whether to leave the Drovante creator with what was entered there. */
@Component({
  selector: 'page-modal-creator-drovante-cancel',
  imports: [QuestionComponent, TranslatePipe],
  template: `
    <app-question [yes]="'tak' | translate" [no]="'anuluj' | translate" [run]="run()">
      {{ 'czyNapewnoChceszPrzerwacProcesZostaniaDrovantem' | translate }}
      <p>{{ 'zostanaUsunieteWprowadzonePrzezCiebieDane' | translate }}</p>
    </app-question>
  `,
  styles: `
    p {
      margin: 10px 0 0;
      color: var(--drovo-busy);
    }
  `,
})
export class ModalCreatorDrovanteCancelPage {
  readonly run = input<() => unknown>();
}

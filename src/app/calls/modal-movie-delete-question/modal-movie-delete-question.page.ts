import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../ui/question/question.component';

/** Asks whether to delete a recording. */
@Component({
  selector: 'page-modal-movie-delete-question',
  imports: [QuestionComponent, TranslatePipe],
  template: `
    <app-question [yes]="'usun' | translate" [no]="'anuluj' | translate" [run]="run()">
      {{ 'czyNapewnoChesz' | translate }}<br />{{ 'usunacTenFilmZKolekcji' | translate }}{{ '?' | translate }}
    </app-question>
  `,
})
export class ModalMovieDeleteQuestionPage {
  readonly run = input.required<() => unknown>();
}

import { Component, inject } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../ui/question/question.component';

/** Answers true when the recording is to be deleted. */
@Component({
  selector: 'page-modal-movie-delete-question',
  imports: [QuestionComponent, TranslatePipe],
  template: `
    <app-question [yes]="'usun' | translate" [no]="'anuluj' | translate" (answered)="modals.dismiss($event)">
      {{ 'czyNapewnoChesz' | translate }}<br />{{ 'usunacTenFilmZKolekcji' | translate }}{{ '?' | translate }}
    </app-question>
  `,
})
export class ModalMovieDeleteQuestionPage {
  protected readonly modals = inject(ModalController);
}

import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../ui/question/question.component';

/** Says that the recording is gone. */
@Component({
  selector: 'page-modal-movie-deleted',
  imports: [QuestionComponent, TranslatePipe],
  template: `<app-question [yes]="'zamknij' | translate">{{ 'usunietoFilm' | translate }}</app-question>`,
})
export class ModalMovieDeletedPage {}

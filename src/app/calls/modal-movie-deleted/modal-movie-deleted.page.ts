import { Component, inject } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../ui/question/question.component';

/** Says that the recording is gone. */
@Component({
  selector: 'page-modal-movie-deleted',
  imports: [QuestionComponent, TranslatePipe],
  template: `<app-question [yes]="'zamknij' | translate" (answered)="modals.dismiss()">{{ 'usunietoFilm' | translate }}</app-question>`,
})
export class ModalMovieDeletedPage {
  protected readonly modals = inject(ModalController);
}

import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../ui/question/question.component';
import { CongratulationComponent } from './congratulation.component';

/** Comes once, when the profile has become complete. */
@Component({
  selector: 'congratulation-card',
  imports: [CongratulationComponent, QuestionComponent, TranslatePipe],
  template: `<app-question [yes]="'zamknij' | translate"><profile-congratulation /></app-question>`,
})
export class CongratulationCardComponent {}

import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../ui/question/question.component';

/** The letter with the code was ordered. */
@Component({
  selector: 'page-modal-verify-send',
  imports: [QuestionComponent, TranslatePipe],
  template: `<app-question yes="OK">{{ 'listZKodemWDrodze' | translate }}</app-question>`,
})
export class ModalVerifySendPage {}

import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../ui/question/question.component';

/** Says that somebody is no longer blocked. */
@Component({
  selector: 'page-modal-delete-from-blocked',
  imports: [QuestionComponent, TranslatePipe],
  template: `
    <app-question class="narrow" [yes]="'zamknij' | translate">
      {{ 'uzytkownikZostalOdblokowany' | translate }}
    </app-question>
  `,
})
export class ModalDeleteFromBlockedPage {}

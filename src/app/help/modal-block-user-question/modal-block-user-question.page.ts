/*
 * Puts a question before a block and sends the request when the answer is yes. The question
 * component receives the request as a function, so nothing is sent until it calls that function.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import { NickTextComponent } from '../../ui/nick-text/nick-text.component';
import { QuestionComponent } from '../../ui/question/question.component';
import { ApiUserBlocked } from '../shared/api-user-blocked';

/** Asks whether to block somebody, and does it. */
@Component({
  selector: 'page-modal-block-user-question',
  imports: [NickTextComponent, QuestionComponent, TranslatePipe],
  template: `
    <app-question [yes]="('zablokuj' | translate) + (isSpam() ? ' & ' + ('zglos' | translate) : '')" [no]="'anuluj' | translate" [run]="addUserToBlocked">
      <nick-text text="zablokowac" [nick]="user().nick" />
      <p>{{ 'tenUzytkownikNieBedzieMogl' | translate }}</p>
    </app-question>
  `,
  styles: `
    p {
      margin: 10px 0 0;
      color: var(--drovo-text-soft);
      font-size: 14px;
    }
  `,
})
export class ModalBlockUserQuestionPage {
  private readonly api = inject(ApiUserBlocked);
  readonly user = input.required<Pick<UserRecord, 'id' | 'nick'>>();
  /**
   * Lengthens the label of the yes button; the request that is run stays the same.
   */
  readonly isSpam = input(false);
  /**
   * An arrow function, since it is handed over as a value and would lose its instance as a plain
   * method. It returns the promise, so the caller can wait for the outcome.
   */
  protected readonly addUserToBlocked = () => this.api.blockUser(this.user().id);
}

/*
 * Puts the question with the user's nick and hands app-question a callback that deletes the follow
 * at the backend. It tells nobody else: Following.unfollow opens this page and, on a truthy
 * answer, publishes the event and updates the cache.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import { NickTextComponent } from '../../ui/nick-text/nick-text.component';
import { QuestionComponent } from '../../ui/question/question.component';
import { ApiFavourites } from '../shared/api-favourites';

/** Asks whether to stop following somebody, and does it. */
@Component({
  selector: 'page-modal-remove-from-favourites',
  imports: [NickTextComponent, QuestionComponent, TranslatePipe],
  template: `
    <app-question [yes]="'takUsun' | translate" [no]="'anuluj' | translate" [run]="deleteUserFromFavourites">
      <nick-text text="czyChceszUsunacZUlubionych" [nick]="user().nick" />
    </app-question>
  `,
})
export class ModalRemoveFromFavouritesPage {
  private readonly api = inject(ApiFavourites);
  readonly user = input.required<Pick<UserRecord, 'id' | 'nick'>>();
  /**
   * An arrow function, so it keeps its `this` when app-question calls it; the id is read only
   * then, because a required input has no value yet during construction.
   */
  protected readonly deleteUserFromFavourites = () => this.api.removefromFavourites(this.user().id);
}

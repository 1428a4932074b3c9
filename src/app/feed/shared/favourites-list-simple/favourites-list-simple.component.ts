/*
 * Lists the followed users page by page, each with a button that starts the unfollow dialogue.
 * Rows leave the list through the 'user:unfollowed' event and not through the button's own
 * handler, so an unfollow made here and one made elsewhere take the same path.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { trashOutline } from 'ionicons/icons';
import type { UserRecord } from '@contract/records';
import { EventBus } from '../../../core/events/event-bus';
import { PagedRows } from '../../../ui/paged-rows';
import { PeopleListComponent } from '../../../ui/people-list/people-list.component';
import { ApiFavourites } from '../api-favourites';
import { Following } from '../following.service';

/** Whom the signed-in user follows, with the way to stop. Its host gives it a height. */
@Component({
  selector: 'favourites-list-simple',
  imports: [IonIcon, PeopleListComponent, TranslatePipe],
  template: `
    <people-list [people]="favourite" empty="brakUlubionychUzytkownikow">
      <ng-template let-user>
        <button type="button" class="icon-button" [attr.aria-label]="('usunZUlubionych' | translate) + ' ' + user.nick" (click)="removeFavouriteUser(user)">
          <ion-icon [icon]="removeIcon" aria-hidden="true" />
        </button>
      </ng-template>
    </people-list>
  `,
  styles: `
    button {
      background: color-mix(in srgb, var(--drovo-busy) 12%, transparent);
      color: var(--drovo-busy);
      font-size: 20px;
    }
  `,
})
export class FavouritesListSimpleComponent {
  private readonly following = inject(Following);
  private readonly api = inject(ApiFavourites);
  /**
   * The second function gives each row its key, the user id, which is also what remove() gets from
   * the event.
   */
  protected readonly favourite = new PagedRows(page => this.api.getFavouritesPaginated(page).then(reply => reply.favourite), user => user.id);
  protected readonly removeIcon = trashOutline;

  /**
   * The first page is asked for at once. The subscription returns its own end, which goes straight
   * to onDestroy, so a destroyed list no longer hears the bus.
   */
  constructor() {
    void this.favourite.restart();
    // Also when the follow ends elsewhere, on the user's profile for one.
    inject(DestroyRef).onDestroy(inject(EventBus).subscribe('user:unfollowed', id => this.favourite.remove(id)));
  }

  /**
   * The result can be ignored: after a yes, Following publishes the event that removes the row,
   * and after a no the row simply stays.
   */
  protected removeFavouriteUser(user: UserRecord): void {
    void this.following.unfollow(user);
  }
}

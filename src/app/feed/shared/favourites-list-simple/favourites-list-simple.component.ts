import { Component, DestroyRef, inject } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { trashOutline } from 'ionicons/icons';
import type { UserRecord } from '@contract/records';
import { EventBus } from '../../../core/event-bus';
import { ApiFavourites } from '../../../core/requests/api-favourites';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { FailurePanelComponent } from '../../../ui/failure-panel/failure-panel.component';
import { NearDirective } from '../../../ui/near.directive';
import { PagedRows } from '../../../ui/paged-rows';
import { Following } from '../following.service';

/** Whom the signed-in user follows, with the way to stop. Its host gives it a height. */
@Component({
  selector: 'favourites-list-simple',
  imports: [AvatarComponent, FailurePanelComponent, IonIcon, IonSpinner, NearDirective, TranslatePipe],
  template: `
    <ul>
      @for (user of favourite.rows(); track user.id) {
        <li>
          <app-avatar [picture]="user.path_thumbnail" [name]="user.nick" />
          <span>{{ user.nick }}</span>
          <button type="button" [attr.aria-label]="('usunZUlubionych' | translate) + ' ' + user.nick" (click)="removeFavouriteUser(user)">
            <ion-icon [icon]="removeIcon" aria-hidden="true" />
          </button>
        </li>
      }
    </ul>
    @switch (favourite.state()) {
      @case ('complete') {
        @if (!favourite.rows().length) {
          <p class="soft">{{ 'brakUlubionychUzytkownikow' | translate }}</p>
        }
      }
      @case ('failed') { <app-failure-panel (retry)="favourite.load()" /> }
      @default {
        <p (near)="favourite.next()" [after]="favourite.state()"><ion-spinner name="crescent" /></p>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
      overflow-y: auto;
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      gap: 14px;
      min-height: 68px;
      padding-inline: 16px;
    }
    li + li {
      border-top: 1px solid var(--drovo-line);
    }
    span {
      flex: 1;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
      font-weight: 600;
    }
    button {
      display: grid;
      place-items: center;
      width: 44px;
      height: 44px;
      padding: 0;
      border: 0;
      border-radius: 50%;
      background: color-mix(in srgb, var(--drovo-busy) 12%, transparent);
      color: var(--drovo-busy);
      font-size: 20px;
    }
    p {
      margin: 0;
      padding: 24px;
      text-align: center;
    }
  `,
})
export class FavouritesListSimpleComponent {
  private readonly following = inject(Following);
  private readonly api = inject(ApiFavourites);
  protected readonly favourite = new PagedRows(page => this.api.getFavouritesPaginated(page).then(reply => reply.favourite));
  protected readonly removeIcon = trashOutline;

  constructor() {
    void this.favourite.restart();
    // Also when the follow ends elsewhere, on the user's profile for one.
    inject(DestroyRef).onDestroy(inject(EventBus).subscribe('start:user-removed-to-favourites', () => void this.favourite.restart()));
  }

  protected removeFavouriteUser(user: UserRecord): void {
    void this.following.unfollow(user);
  }
}

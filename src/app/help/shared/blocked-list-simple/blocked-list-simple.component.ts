/*
 * Lists the blocked users page by page and offers to unblock each of them. The rows are requested
 * as soon as the component is created. An unblocked user is taken out of the loaded rows directly,
 * without fetching the list again.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import { PagedRows } from '../../../ui/paged-rows';
import { PeopleListComponent } from '../../../ui/people-list/people-list.component';
import { ApiUserBlocked } from '../api-user-blocked';
import { Blocking } from '../blocking.service';

/** Whom the signed-in user has blocked, and the way back. Its host gives it a height. */
@Component({
  selector: 'blocked-list-simple',
  imports: [IonButton, PeopleListComponent, TranslatePipe],
  template: `
    <people-list [people]="blocked" empty="brakZablokowanychUzytkownikow">
      <ng-template let-user>
        <ion-button class="in-row" fill="outline" color="danger" [disabled]="unblocking() === user.id" (click)="removeBlockedUser(user)">
          {{ 'odblokuj' | translate }}
        </ion-button>
      </ng-template>
    </people-list>
  `,
})
export class BlockedListSimpleComponent {
  private readonly api = inject(ApiUserBlocked);
  private readonly blocking = inject(Blocking);
  /**
   * The id identifies a row, and remove() below is given the same id.
   */
  protected readonly blocked = new PagedRows(page => this.api.getBlockedUsersPaginated(page).then(reply => reply.blocked), user => user.id);
  /**
   * Holds the id whose request is running, which disables the button of that row and leaves the
   * others usable.
   */
  protected readonly unblocking = signal<number | null>(null);

  constructor() {
    void this.blocked.restart();
  }

  protected async removeBlockedUser(user: UserRecord): Promise<void> {
    this.unblocking.set(user.id);
    // The row goes only if unblocking reports success; otherwise it stays and its button becomes
    // usable again.
    if (await this.blocking.unblock(user)) this.blocked.remove(user.id);
    this.unblocking.set(null);
  }
}

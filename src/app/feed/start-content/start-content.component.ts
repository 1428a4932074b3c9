import { Component, DestroyRef, inject, signal } from '@angular/core';
import { EventBus } from '../../core/event-bus';
import { Subscriptions } from '../../core/listeners';
import { ApiUserFind } from '../../core/requests/api-user-find';
import { UserProvider } from '../../core/user-provider';
import { UsersListingService } from '../../core/users-listing.service';
import { Toasts } from '../../ui/toasts';
import { CardListComponent } from '../card-list/card-list.component';
import { LONGEST_LIST, UserList } from '../user-list';

/** The start feed: everybody whom Drovo recommends, and whom one follows. */
@Component({
  selector: 'start-content',
  imports: [CardListComponent],
  templateUrl: './start-content.component.html',
  styleUrl: './start-content.component.css',
})
export class StartContentComponent {
  private readonly find = inject(ApiUserFind);
  private readonly cards = inject(UsersListingService);
  private readonly user = inject(UserProvider);
  private readonly toasts = inject(Toasts);
  private readonly bus = inject(EventBus);

  protected readonly standard = new UserList(this.cards, restart => this.find.findUsersListing({ type: 'standard' }, false, restart), LONGEST_LIST);
  protected readonly followed = new UserList(this.cards, restart => this.find.findUsersListing({ type: 'favourite' }, restart, restart));
  protected readonly tab = signal(0);

  constructor() {
    const subscriptions = new Subscriptions();
    inject(DestroyRef).onDestroy(() => subscriptions.end());
    subscriptions.add(
      this.user.usersListing.subscribe(users => {
        if (users.length) this.standard.show({ users, counter: this.user.usersListingCounter() });
      }),
      this.user.usersListingCounter.subscribe(counter => this.standard.counter.set(counter)),
    );
    this.followed.restart().catch(() => undefined);
  }
}

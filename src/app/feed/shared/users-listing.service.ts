import { computed, inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { holder } from '../../core/events/holder';
import { onUserChange } from './user-changes';

/** What the start feed's cards show: one record for each user, whichever lists they stand in, with what happens to them. */
@Service()
export class UsersListingService {
  readonly listing = holder<UserRecord[]>([]);
  readonly byId = computed(() => new Map(this.listing().map(user => [user.id, user])));

  constructor() {
    const bus = inject(EventBus);
    onUserChange(bus, (id, change) => this.changeUser(id, change));
    bus.subscribe('user:loaded', record => this.changeUser(record.id, user => ({ ...user, ...record })));
    bus.subscribe('user:stories-watched', id => this.changeUser(id, user => ({ ...user, is_unwatched_promo_story: 0 })));
  }

  /** A newer record takes the place of the one before. */
  appendUserToListing(...users: UserRecord[]): void {
    const newer = new Map(users.map(user => [user.id, user]));
    const known = this.listing().map(({ id }, index) => newer.get(id) ?? this.listing()[index]!);
    this.listing.set([...known, ...[...newer.values()].filter(({ id }) => !this.findUserInListing(id))]);
  }

  findUserInListing(userId: number): UserRecord | null {
    return this.byId().get(userId) ?? null;
  }

  /** Does nothing for a user who is not in the list. */
  updateUser(user: UserRecord): void {
    this.changeUser(user.id, () => user);
  }

  changeUser(id: number, change: (user: UserRecord) => UserRecord): void {
    if (!this.findUserInListing(id)) return;
    this.listing.set(this.listing().map(card => card.id === id ? change(card) : card));
  }

  removeUsersFromListing(users: Pick<UserRecord, 'id'>[]): void {
    const removed = new Set(users.map(({ id }) => id));
    this.listing.set(this.listing().filter(({ id }) => !removed.has(id)));
  }
}

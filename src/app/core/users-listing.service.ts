import { Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { holder } from './holder';

/** The cards of the start feed. */
@Service()
export class UsersListingService {
  readonly listing = holder<UserRecord[]>([]);

  appendUserToListing(user: UserRecord): void {
    this.listing.set([...this.listing(), user]);
  }

  findUserInListing(userId: number): UserRecord | null {
    return this.listing().find(({ id }) => id === userId) ?? null;
  }

  /** Does nothing for a user who is not in the list. */
  updateUser(user: UserRecord): void {
    this.listing.set(this.listing().map(card => card.id === user.id ? user : card));
  }

  removeUsersFromListing(users: Pick<UserRecord, 'id'>[]): void {
    const removed = new Set(users.map(({ id }) => id));
    this.listing.set(this.listing().filter(({ id }) => !removed.has(id)));
  }
}

/*
 * Wraps the requests for the list of blocked users and for adding or removing one. Reads return
 * the reply with its list inside, whereas both changes pass their reply through accepted first.
 */
import { inject, Service } from '@angular/core';
import type { Reply, UserRecord } from '@contract/records';
import { accepted, ApiService, query } from '../../core/requests/api.service';

/** The users whom the signed-in user blocked. */
@Service()
export class ApiUserBlocked {
  private readonly api = inject(ApiService);

  getBlockedUsers = () => this.api.getAuthenticated<{ blocked: UserRecord[] }>('/user/blocked/');
  getBlockedUsersPaginated = (page: number) =>
    this.api.getAuthenticated<{ blocked: UserRecord[] }>(`/user/blocked/paginated${query({ page })}`);
  /**
   * Blocking and unblocking share one path and differ in the HTTP method.
   */
  blockUser = (userId: number) => this.api.postAuthenticated<Reply>(`/user/blocked/${userId}`).then(accepted);
  removeFromBlocked = (userId: number) => this.api.deleteAuthenticated<Reply>(`/user/blocked/${userId}`).then(accepted);
}

/*
 * Wraps the backend's favourite endpoints, one authenticated request per call, with no state of
 * its own. Reads hand the reply on as it came, so callers take the `favourite` array out
 * themselves; changes pass their reply through `accepted` first.
 */
import { inject, Service } from '@angular/core';
import type { Reply, UserRecord } from '@contract/records';
import type { FollowPushSettings } from '@contract/replies';
import { accepted, ApiService, query } from '../../core/requests/api.service';

/** The followed users, and for which of their news a push arrives. */
@Service()
export class ApiFavourites {
  private readonly api = inject(ApiService);

  getFavourites = () => this.api.getAuthenticated<{ favourite: UserRecord[] }>('/user/favourite/');
  getFavouritesPaginated = (page: number) =>
    this.api.getAuthenticated<{ favourite: UserRecord[] }>(`/user/favourite/paginated${query({ page })}`);
  addFavourite = (userId: number) => this.api.postAuthenticated<Reply>(`/user/favourite/${userId}`).then(accepted);
  removefromFavourites = (userId: number) => this.api.deleteAuthenticated<Reply>(`/user/favourite/${userId}`).then(accepted);
  getPushConfiguration = (userId: number) => this.api.getAuthenticated<FollowPushSettings>(`/user/favourite/push/${userId}`);
  /**
   * Takes the whole settings object, not a single field, so a caller changing one switch must send
   * the other values along.
   */
  updatePushConfiguration = (userId: number, settings: FollowPushSettings) =>
    this.api.putAuthenticated<Reply>(`/user/favourite/push/${userId}`, settings).then(accepted);
}

import { inject, Service } from '@angular/core';
import type { InPersonReply } from '@contract/replies';
import { CachedUsers } from '../../core/database/cached-users';
import { ApiService } from '../../core/requests/api.service';

@Service()
export class ApiInPerson {
  private readonly api = inject(ApiService);
  private readonly users = inject(CachedUsers);

  /** Any status but "ok" means that the user can't be reached in person now, or that an hour costs something else. */
  async prepareInPerson(userId: number, hourly_price: number): Promise<InPersonReply> {
    const reply = await this.api.postAuthenticated<InPersonReply>(`/connection/prepare/in-person/${userId}`, { hourly_price });
    if (reply.status !== 'ok') await this.users.updateUserDataById(userId, { distance: null, distance_meters: null });
    return reply;
  }
}

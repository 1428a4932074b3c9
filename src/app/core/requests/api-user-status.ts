import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { PresenceReply } from '@contract/replies';
import { type Presence, presenceWord, type ShownPresence } from '@contract/words';
import { accepted, ApiService } from './api.service';

/** The own presence, and whether another user can be called. */
@Service()
export class ApiUserStatus {
  private readonly api = inject(ApiService);

  getUserStatus = () => this.api.getAuthenticated<Reply & { user_status: Presence }>('/user/status/');
  setUserStatus = (status: ShownPresence) => this.api.putAuthenticated<Reply>('/user/status/', { user_status: status }).then(accepted);
  updateUserStatusCounter = (status: Presence) =>
    this.api.postAuthenticated<Reply>('/user/status/counter', { user_status: status }).then(accepted);
  /** "taken" during a call or a job. */
  getStatusOfMyAccount = () => this.api.getAuthenticated<{ status: ShownPresence }>('/status/my-account').then(reply => presenceWord(reply.status));
  getStatusByUserId = (userId: number) => this.api.getAuthenticated<PresenceReply>(`/user/status/${userId}`);
}

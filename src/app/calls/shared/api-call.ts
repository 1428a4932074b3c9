import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import { accepted, answered, ApiService } from '../../core/requests/api.service';

/** Marks of a call that is being set up. */
@Service()
export class ApiCall {
  private readonly api = inject(ApiService);

  setPendingIncomingConnection = (userId: number) => this.api.postAuthenticated<Reply>(`/user/status/pre-call/${userId}`).then(accepted);
  setPendingIncomingConnectionCancel = (userId: number) =>
    this.api.postAuthenticated<Reply>(`/user/status/pre-call/cancel/${userId}`).then(accepted);
  /** "canceled": the other side has given up. */
  checkConnectionDisconnection = (userId: number) => this.api.postAuthenticated<Reply>(`/disconnect/check/${userId}`).then(answered);
}

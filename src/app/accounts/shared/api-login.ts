import { inject, Service } from '@angular/core';
import type { SignInReply } from '@contract/replies';
import { ApiService } from '../../core/requests/api.service';

@Service()
export class ApiLogin {
  private readonly api = inject(ApiService);

  /** `email` may hold a nick. Answers refusals as well: their texts belong beside the fields. */
  login = (record: { email: string; password: string; fcm_token: string | null; device_id: string | null }) =>
    this.api.post<SignInReply>('/login/', record);
}

import { inject, Service } from '@angular/core';
import type { InPersonReply } from '@contract/replies';
import { ApiService } from '../api.service';

@Service()
export class ApiInPerson {
  private readonly api = inject(ApiService);

  /** Any status but "ok" means that the user can't be reached in person now. */
  prepareInPerson = (userId: number) => this.api.postAuthenticated<InPersonReply>(`/connection/prepare/in-person/${userId}`);
}

import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import { ApiService } from '../../core/requests/api.service';

/** The own PIN. Refusals are answered as well: their texts belong beside the fields. */
@Service()
export class ApiPin {
  private readonly api = inject(ApiService);

  exists = () => this.api.getAuthenticated<{ exists: boolean }>('/user/pin/').then(reply => reply.exists);
  check = (pin: string) => this.api.postAuthenticated<Reply>('/user/pin/check', { pin });
  register = (pin: string, replayPin: string) => this.api.postAuthenticated<Reply>('/user/pin/', { pin, replayPin });
  change = (password: string, pin: string, replayPin: string) =>
    this.api.postAuthenticated<Reply>('/user/pin/change', { password, pin, replayPin });
}

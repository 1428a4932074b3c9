import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { injectLater } from '../../platform/inject-later';
import { Toasts } from '../../ui/toasts';

/** What other rooms may ask about calls. */
@Service()
export class Calls {
  private readonly toasts = inject(Toasts);
  private readonly outgoing = injectLater(() => import('../request/outgoing-call.service').then(m => m.OutgoingCall));

  /** Calls a Drovante. Over once the waiting screen is there, or the user has been told why it isn't. */
  async call(user: UserRecord): Promise<void> {
    await this.outgoing().then(outgoing => outgoing.call(user), (error: unknown) => this.toasts.failure(error));
  }
}

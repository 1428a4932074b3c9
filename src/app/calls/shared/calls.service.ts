import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { LatestTap } from '../../core/events/latest-tap';
import { injectLater } from '../../platform/inject-later';

/** Several things may tell of the same. */
const TOGETHER_MS = 300;

/** What other rooms may ask about calls. */
@Service()
export class Calls {
  private readonly taps = inject(LatestTap);
  private readonly request = injectLater(() => import('../request/call-request.service').then(m => m.CallRequest));
  private readonly outgoing = injectLater(() => import('../request/outgoing-call.service').then(m => m.OutgoingCall));
  private readonly pending = injectLater(() => import('../request/pending-connections.service').then(m => m.PendingConnections));

  /** Calls a Drovante. Over once the waiting screen is there, or the user has been told why it isn't. */
  async call(user: UserRecord): Promise<void> {
    const outgoing = await this.taps.of(this.outgoing);
    await outgoing?.call(user);
  }

  /** Whether the user is in a call or a job, or in a request for a call: nothing leads them away. */
  isBusy(): Promise<boolean> {
    return this.request().then(request => request.isBusy(), () => false);
  }

  /** Shows the call or job that somebody waits with, if there is one. */
  showPending(): void {
    void this.pending().then(pending => pending.showIn(TOGETHER_MS), () => undefined);
  }
}

import { inject, Service } from '@angular/core';
import { Jobs } from '../../jobs/shared/jobs.service';
import { ApiTransaction } from '../../wallet/shared/api-transaction';
import { CallRequest } from './call-request.service';
import { IncomingCall } from './incoming-call.service';

/** Who asked for a call or a job while this device heard nothing, and still waits. */
@Service()
export class PendingConnections {
  private readonly request = inject(CallRequest);
  private readonly incoming = inject(IncomingCall);
  private readonly jobs = inject(Jobs);
  private readonly transactions = inject(ApiTransaction);
  private timer?: ReturnType<typeof setTimeout>;

  /** Opens it, and answers whether there is one. */
  async show(): Promise<boolean> {
    if (this.request.isBusy()) return true;
    const { received } = this.jobs;
    const { status, connection } = await this.transactions.checkPendingConnection();
    if (status !== true || !connection) return false;
    const { type, caller, from_make_deal } = connection;
    if (type === 'video') await this.incoming.show(caller);
    // Nothing on the screen waits for it.
    else void this.jobs.receive(caller.id, from_make_deal, received).catch(() => undefined);
    return true;
  }

  /** Once for all who ask within this time. What fails rings again by another way, or not at all. */
  showIn(ms: number): void {
    this.forget();
    this.timer = setTimeout(() => void this.show().catch(() => undefined), ms);
  }

  forget(): void {
    clearTimeout(this.timer);
  }
}

import { inject, Service } from '@angular/core';
import type { WalletEntry } from '@contract/records';
import { accepted } from '../../core/requests/api.service';
import { ApiTransaction } from './api-transaction';

/** Tips for finished connections, one for each. */
@Service()
export class Tips {
  private readonly api = inject(ApiTransaction);

  /** Answers the tip that the connection has: when an answer got lost, that may be another than what is asked for now. */
  async leave(transactionId: number, value: number): Promise<number> {
    try {
      accepted(await this.api.setTipForLastDrovanteInPerson(transactionId, value));
      return value;
    } catch (error) {
      // A second tip is refused, too.
      const isOf = ({ id }: WalletEntry) => id === transactionId;
      const lines = await this.api.newest(page => page.some(isOf)).catch(() => []);
      const tip = lines.find(isOf)?.tip;
      if (!tip) throw error;
      return tip;
    }
  }
}

/*
 * Reads a rating with its count and sends stars for one user and one transaction. Only the sending
 * passes its reply through accepted; the reading hands it on as it comes.
 */
import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import { accepted, ApiService } from '../../core/requests/api.service';

@Service()
export class ApiRating {
  private readonly api = inject(ApiService);

  getProfileRating = () => this.api.getAuthenticated<{ rating_value: number; rating_counter: number }>('/user/rating/');
  /** 1 to 6 stars for the other party of a finished connection. */
  sendRating = (userId: number, stars: number, transactionId: number) =>
    this.api.postAuthenticated<Reply>(`/transaction-history/latest/stars/${userId}/${transactionId}`, { stars }).then(accepted);
}

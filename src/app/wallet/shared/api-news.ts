import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { CounterReply, FastNews } from '@contract/replies';
import { accepted, ApiService, query } from '../../core/requests/api.service';

/** What Drovo tells all its users. */
@Service()
export class ApiNews {
  private readonly api = inject(ApiService);

  fastMessage = () => this.api.getAuthenticated<FastNews[]>('/fast-message/');
  fastMessageById = (id: number) => this.api.getAuthenticated<FastNews>(`/fast-message/${id}`);
  /** Behind the end there may be no list at all. */
  fastMessagePaginate = (page: number) => this.api.getAuthenticated<FastNews[] | null>(`/fast-message/${query({ limit: 10, page })}`);
  fastMessageReaded = (id: number) => this.api.putAuthenticated<Reply>(`/fast-message/read/${id}`).then(accepted);
  fastMessageReadedByUserProfileOpen = (pushId: number | string) =>
    this.api.putAuthenticated<Reply>(`/fast-message/read-by-user/${encodeURIComponent(pushId)}`).then(accepted);
  fastMessageUnreadCounter = () => this.api.getAuthenticated<CounterReply>('/fast-message/read-check').then(reply => reply.counter);
}

import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import { accepted, ApiService } from './api.service';

/** Hashtags of the profile: a list whose first element holds the whole hashtag text. */
@Service()
export class ApiTags {
  private readonly api = inject(ApiService);

  getProfileTags = () => this.api.getAuthenticated<{ tags: string[] }>('/user/tag/');
  byUserId = (userId: number) => this.api.getAuthenticated<{ tags: string[] }>(`/user/tag/${userId}`);
  save = (record: { tags: string[] }) => this.api.postAuthenticated<Reply>('/user/tag/', record).then(accepted);
}

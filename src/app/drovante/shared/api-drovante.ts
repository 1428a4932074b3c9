import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import { accepted, ApiService } from '../../core/requests/api.service';

/** Becoming a Drovante, and what ends with it. */
@Service()
export class ApiDrovante {
  private readonly api = inject(ApiService);

  setDecisionInMyAccount = () => this.tell('/user/profile/decision');
  saveDraft = () => this.tell('/user/profile/draft');
  publishDrovanteProfile = () => this.tell('/user/profile/publish');
  deleteVideo = (slot: number) => this.tell(`/delete/account/cover-video/${slot}`);
  deleteDrovanteData = () => this.tell('/delete/account/data/drovante/');

  private tell(path: string): Promise<Reply> {
    return this.api.postAuthenticated<Reply>(path).then(accepted);
  }
}

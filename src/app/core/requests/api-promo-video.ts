import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import { accepted, ApiService } from './api.service';

@Service()
export class ApiPromoVideo {
  private readonly api = inject(ApiService);

  sendWatchedPromotionPromoVideo = (id: number) =>
    this.api.postAuthenticated<Reply>(`/promotion-promo-video-watch/set-watch/${id}`).then(accepted);
}

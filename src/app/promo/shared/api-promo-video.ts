import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { PromoImagesReply, PromoVideoData } from '@contract/replies';
import { accepted, ApiService } from '../../core/requests/api.service';

/** The own promo video and how far the server is with it. */
@Service()
export class ApiPromoVideo {
  private readonly api = inject(ApiService);

  updatePromoVideoData = (data: PromoVideoData) => this.api.putAuthenticated<Reply>('/user/profile/promo/video/', data).then(accepted);
  updatePromoVideoPicture = this.updatePromoVideoData;
  /** While the upload still runs; a part of the data at a time. */
  updatePromoVideoDataInBG = (data: Partial<PromoVideoData>) =>
    this.api.putAuthenticated<Reply>('/user/profile/promo/video/waiting', data).then(accepted);
  getPromoVideoPicture = () => this.api.getAuthenticated<Reply>('/user/profile/promo/video/');
  getPromoImagesForVideo = () => this.api.getAuthenticated<PromoImagesReply>('/user/profile/promo/images');
  deletePromoStoryVideo = () => this.tell('/delete/account/promo-story/');

  promoVideoSetBeforeProcessing = () => this.tell('/promo/video/processing/before');
  promoVideoProcessing = () => this.tell('/promo/video/processing/uploading');
  /** "ready" when it is done. */
  checkIfPromoVideoIsProcessing = () => this.api.getAuthenticated<Reply>('/user/profile/promo/video/check').then(reply => reply.status);

  /** Somebody else's. */
  sendWatchedPromotionPromoVideo = (id: number) => this.tell(`/promotion-promo-video-watch/set-watch/${id}`);

  private tell(path: string): Promise<Reply> {
    return this.api.postAuthenticated<Reply>(path).then(accepted);
  }
}

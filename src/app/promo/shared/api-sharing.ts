import { inject, Service } from '@angular/core';
import type { Reply, UserRecord } from '@contract/records';
import type { ShareReply, ShareVideoReply } from '@contract/replies';
import { accepted, ApiService, Refusal } from '../../core/requests/api.service';

/** The `status` of a user's record is their presence. */
function found(reply: UserRecord): UserRecord {
  if (!reply.id) throw new Refusal(reply);
  return reply;
}

/** Codes, links and files that bring a profile out of the app, and who is behind those of others. */
@Service()
export class ApiSharing {
  private readonly api = inject(ApiService);

  qr = () => this.api.getAuthenticated<{ qr: string }>('/qr/');
  qrUser = (hash: string) => this.api.getAuthenticated<UserRecord>(`/qr/user/${encodeURIComponent(hash)}`).then(found);
  qrUserDeepLink = (hash: string) => this.api.postAuthenticated<UserRecord>('/qr/user/deep-link', { hash }).then(found);
  shareProfileLink = () => this.api.getAuthenticated<ShareReply>('/share/').then(reply => reply.url);
  shareMyProfile = () => this.api.getAuthenticated<ShareReply>('/share/my-profile');
  shareProfile = (userId: number) => this.api.getAuthenticated<ShareReply>(`/share/profile/${userId}`);
  sharePromoVideo = () => this.api.getAuthenticated<ShareVideoReply>('/share/promo-video');
  sharePromoVideoInstagram = () => this.api.getAuthenticated<ShareVideoReply>('/share/promo-video-instagram');
  /** Has it rendered for there. */
  promoVideoProcessingInstagram = () => this.api.postAuthenticated<Reply>('/promo/video/processing/uploading-instagram').then(accepted);
}

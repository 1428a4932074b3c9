import type { UserRecord } from '@contract/records';
import type { PromoPlay } from '../../core/events/topics';

/** What the promo player of a page is asked to play. */
export const promoPlay = (user: UserRecord, parentPageName: string, index?: number): PromoPlay => ({
  userId: user.id,
  url: user.path_promo_video_clear ?? user.path_promo_video ?? '',
  urlWebm: user.path_promo_video_webm,
  width: user.user_promo_video_width,
  height: user.user_promo_video_height,
  parentPageName,
  fullUser: user,
  index,
  user: {
    id: user.id, nick: user.nick, firstName: user.first_name, lastName: user.last_name, pathThumbnail: user.path_thumbnail,
    status: user.status, statusTitle: user.status_title, lastLoginAt: user.last_login_at, pathPromo: user.path_promo,
    promo: user.promo, verified: user.verified,
  },
});

import type { UserRecord } from '@contract/records';

declare module '../core/events/topics' {
  interface Topics {
    /** A full profile has arrived. */
    'user:update': UserRecord;
    'user-card-change-distance': Pick<UserRecord, 'id' | 'distance' | 'distance_meters'>;
    /** The Drovante with this id was asked to come. */
    'start-location-client': number;

    /** A promo player has slid to the card beside its video: the card loads its profile. */
    'app:profile-has-loaded': void;
    /** The card beside a promo video was left. */
    'video-swiper:slide-to-video': void;
    /** Plays or pauses the promo video on the card. */
    'user-profile:play-video-full-small': boolean;
  }
}

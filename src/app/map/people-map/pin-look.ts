import type { MapMarker } from '@contract/replies';
import type { MapPin } from '../../platform/map/map.component';

export type PinLook = Pick<MapPin, 'icon' | 'ring'>;

export const pinPicture = (name: string): PinLook => ({ icon: `assets/map/${name}.svg` });

/** By presence; the own pin is one's picture. */
export function pinLook({ owner, is_drovante, push_image, status_title, active_gps }: MapMarker['user']): PinLook {
  if (owner) {
    const isThere = status_title === 'free' || status_title === 'taken';
    return { icon: push_image ?? '', ring: !is_drovante ? '--drovo-blue' : isThere ? '--drovo-active' : '--drovo-text' };
  }
  if (status_title === 'taken') return pinPicture('map_red');
  if (status_title === 'offline' || status_title === 'ghost') return pinPicture('map_black');
  return pinPicture(active_gps ? 'map_active_gps' : 'map_green');
}

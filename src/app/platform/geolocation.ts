import { Service } from '@angular/core';
import { Geolocation as NativeGeolocation } from '@capacitor/geolocation';
import type { End } from './listeners';

export interface Coordinates {
  latitude: number;
  longitude: number;
}

/** As the crow flies, in whole metres. */
export function metresBetween(a: Coordinates, b: Coordinates): number {
  const radians = (degrees: number): number => degrees * Math.PI / 180;
  const half = (from: number, to: number): number => Math.sin(radians(to - from) / 2) ** 2;
  const chord = half(a.latitude, b.latitude) + Math.cos(radians(a.latitude)) * Math.cos(radians(b.latitude)) * half(a.longitude, b.longitude);
  return Math.round(2 * 6_371_000 * Math.asin(Math.sqrt(chord)));
}

/** Where the device is. */
@Service()
export class Geolocation {
  /** A fresh, exact position; fails when there is none within `timeout` ms or access is refused. */
  async position(timeout = 10_000): Promise<Coordinates> {
    const { coords } = await NativeGeolocation.getCurrentPosition({ enableHighAccuracy: true, timeout, maximumAge: 0 });
    return { latitude: coords.latitude, longitude: coords.longitude };
  }

  /** Every position from now on. `failed`: there is none at the moment, or access is refused. */
  watch(moved: (position: Coordinates) => void, failed: () => void): End {
    let isOver = false;
    const watching = NativeGeolocation.watchPosition({ enableHighAccuracy: true, timeout: 10_000, maximumAge: 0 }, position => {
      if (isOver) return;
      if (position) moved({ latitude: position.coords.latitude, longitude: position.coords.longitude });
      else failed();
    });
    watching.catch(() => isOver || failed());
    return () => {
      isOver = true;
      watching.then(id => NativeGeolocation.clearWatch({ id })).catch(() => undefined);
    };
  }
}

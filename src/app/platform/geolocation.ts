import { Service } from '@angular/core';
import { Geolocation as NativeGeolocation } from '@capacitor/geolocation';

export interface Coordinates {
  latitude: number;
  longitude: number;
}

/** Where the device is. */
@Service()
export class Geolocation {
  /** A fresh, exact position; fails when there is none within `timeout` ms or access is refused. */
  async position(timeout = 10_000): Promise<Coordinates> {
    const { coords } = await NativeGeolocation.getCurrentPosition({ enableHighAccuracy: true, timeout, maximumAge: 0 });
    return { latitude: coords.latitude, longitude: coords.longitude };
  }
}

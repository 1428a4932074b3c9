import { Service } from '@angular/core';
import { Camera } from '@capacitor/camera';
import { Capacitor, registerPlugin } from '@capacitor/core';
import { Geolocation } from '@capacitor/geolocation';

export type Permission = 'camera' | 'microphone' | 'photos' | 'location';
/** "prompt": the person has not been asked yet. */
export type PermissionAnswer = 'granted' | 'denied' | 'prompt';

const appSettings = registerPlugin<{ open(): Promise<void> }>('AppSettings');

/** What the person allows the app to use. */
@Service()
export class Permissions {
  /** Fails when the platform can't tell. */
  async state(permission: Permission): Promise<PermissionAnswer> {
    if (Capacitor.isNativePlatform() && permission !== 'microphone') {
      const state = permission === 'location'
        ? (await Geolocation.checkPermissions()).location
        : (await Camera.checkPermissions())[permission];
      return state === 'limited' ? 'granted' : state === 'prompt-with-rationale' ? 'prompt' : state;
    }
    // Files are chosen by the person each time, which needs no leave.
    if (permission === 'photos') return 'granted';
    const name = permission === 'location' ? 'geolocation' : permission;
    return (await navigator.permissions.query({ name: name as PermissionName })).state;
  }

  /** Asks for all of them in one go, as far as the person has not answered before, and tells what is allowed then. */
  async request(...permissions: Permission[]): Promise<boolean> {
    const media = { video: permissions.includes('camera'), audio: permissions.includes('microphone') };
    const answers = [
      !(media.video || media.audio) || navigator.mediaDevices.getUserMedia(media).then(stream => {
        for (const track of stream.getTracks()) track.stop();
        return true;
      }),
      !permissions.includes('location') || this.askForLocation(),
      !permissions.includes('photos') || !Capacitor.isNativePlatform()
        || Camera.requestPermissions({ permissions: ['photos'] }).then(({ photos }) => photos !== 'denied'),
    ];
    const results = await Promise.allSettled(answers);
    return results.every(result => result.status === 'fulfilled' && result.value);
  }

  /** The app's own page in the phone's settings; fails where there is none. */
  openSettings(): Promise<void> {
    return appSettings.open();
  }

  private async askForLocation(): Promise<boolean> {
    if (Capacitor.isNativePlatform()) return (await Geolocation.requestPermissions()).location === 'granted';
    return new Promise(resolve => navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      error => resolve(error.code !== error.PERMISSION_DENIED),
      { timeout: 10_000 },
    ));
  }
}

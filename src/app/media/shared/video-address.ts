import { inject, Service } from '@angular/core';
import { Platform } from '@ionic/angular';
import { ENVIRONMENT } from '../../platform/environment';
import { streamAddress } from './stream-address';

/** What this device plays of an uploaded video. */
@Service()
export class VideoAddress {
  private readonly environment = inject(ENVIRONMENT);
  private readonly isIOS = inject(Platform).is('ios');
  private readonly playsWebM = !!document.createElement('video').canPlayType('video/webm');

  /** iOS takes the stream that the server makes of every file; everybody else the web video. A web video alone is still on the device. */
  of(file: string | null | undefined, webVideo: string | null | undefined): string | null {
    if (this.isIOS && file) return streamAddress(this.environment, file);
    return (this.playsWebM && webVideo) || file || webVideo || null;
  }
}

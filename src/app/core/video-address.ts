import { inject, Service } from '@angular/core';
import { Platform } from '@ionic/angular';
import { ENVIRONMENT } from './environment';

/** An uploaded video: the file itself and its copy for browsers. */
export interface UploadedVideo {
  path: string | null;
  path_webm: string | null;
}

/** What this device plays of an uploaded video. */
@Service()
export class VideoAddress {
  private readonly environment = inject(ENVIRONMENT);
  private readonly isIOS = inject(Platform).is('ios');

  /** iOS takes the stream that the server makes of every file; everybody else the web video. */
  of({ path, path_webm }: UploadedVideo): string | null {
    return this.isIOS ? this.stream(path) : path_webm ?? path;
  }

  /** "…/promo/u52/abc.mp4" plays from "…/streams/abc.m3u8". */
  stream(path: string | null): string | null {
    const name = path?.split('/').at(-1)?.split('.')[0];
    if (!name) return null;
    const { apiServerURL, streamPort } = this.environment;
    const { protocol, hostname } = new URL(apiServerURL);
    return `${protocol}//${hostname}${streamPort}/streams/${name}.m3u8`;
  }
}

import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { SearchParams, UserRecord } from '@contract/records';
import { firstValueFrom } from 'rxjs';
import { holder } from '../events/holder';
import { KeyValueStore } from '../storage/key-value-store';
import { nickReplacer } from './nick';
import { searchSummary } from './search-summary';

/** A video call, from the request until it ends. */
export interface VideoConnection {
  /** The other user, on both devices. */
  peer?: number;
  /** The own id, on both devices. */
  receiver?: number;
  /** The client's own socket room. */
  room?: string;
  /** The room of the two. */
  _room?: string;
  myPlatform?: string;
  otherPlatform?: string;
  /** The front camera comes first. */
  cameras?: { camera: { deviceId: string | null }; active: boolean }[];
  mediaOptions?: MediaStreamConstraints;
  myStream?: MediaStream;
  /** The other user. */
  userObject?: UserRecord;
}

/** Small helpers that many screens share. What is rarely needed is loaded with its first use. */
@Service()
export class AppHelper {
  private readonly translate = inject(TranslateService);
  private readonly storage = inject(KeyValueStore);

  readonly videoConnection = holder<VideoConnection | null>(null);
  readonly nickReplacer = nickReplacer;

  async createSearchTextFromParameters(params: SearchParams): Promise<string> {
    await firstValueFrom(this.translate.get('wiek')); // waits for the dictionary
    return searchSummary(params, key => this.translate.instant(key));
  }

  /** What follows the last "/". */
  getPageNameFromUrl = (address: string): string => address.split('/').at(-1)!;

  getCameraDevices = async (): Promise<void> => (await import('./camera-discovery')).findCameras(this.storage, false);
  getCameraDevicesIOS = async (): Promise<void> => (await import('./camera-discovery')).findCameras(this.storage, true);

  resizeBase64 = async (photo: string): Promise<string> => (await import('./photo-scaling')).scalePhoto(photo);
}

import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { SearchParams, UserRecord } from '@contract/records';
import { holder } from '../events/holder';
import { nickReplacer } from './nick';
import { searchSummary } from './search-summary';

/** A video call, from the request until it ends. */
export interface VideoConnection {
  /** Ids: the front camera's comes first, then the other one's, if there is one. */
  cameras?: (string | undefined)[];
  mediaOptions?: MediaStreamConstraints;
  myStream?: MediaStream;
  /** The other user. */
  userObject?: UserRecord;
}

/** Small helpers that many screens share. What is rarely needed is loaded with its first use. */
@Service()
export class AppHelper {
  private readonly translate = inject(TranslateService);

  readonly videoConnection = holder<VideoConnection | null>(null);
  readonly nickReplacer = nickReplacer;

  async createSearchTextFromParameters(params: SearchParams): Promise<string> {
    await firstValueFrom(this.translate.get('wiek')); // waits for the dictionary
    return searchSummary(params, key => this.translate.instant(key));
  }

  /** What follows the last "/". */
  getPageNameFromUrl = (address: string): string => address.split('/').at(-1)!;

  resizeBase64 = async (photo: string): Promise<string> => (await import('./photo-scaling')).scalePhoto(photo);
}

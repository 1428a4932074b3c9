import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { KeyValueStore } from '../storage/key-value-store';
import { DictionaryLoader } from './language';

/** Single texts in Polish or English, whatever language the screens are drawn in. */
@Service()
export class TranslationService {
  private readonly storage = inject(KeyValueStore);
  private readonly loader = new DictionaryLoader();
  private language = 'pl';

  /** Nothing for an unknown key, and for a stored language that is neither of the two. */
  async transform(key: string): Promise<string | undefined> {
    this.language = await this.storage.get('translator') ?? this.language;
    if (this.language !== 'pl' && this.language !== 'en') return undefined;
    return (await firstValueFrom(this.loader.getTranslation(this.language)))[key];
  }
}

import { DOCUMENT, inject, Service } from '@angular/core';
import { type MissingTranslationHandler, type MissingTranslationHandlerParams, type TranslateLoader, TranslateService } from '@ngx-translate/core';
import { from, type Observable } from 'rxjs';
import { languageTag, type UiLanguage } from '@contract/words';
import { ENVIRONMENT } from '../../platform/environment';
import { NativeStore } from '../../platform/native-store';
import { KeyValueStore } from '../storage/key-value-store';
import { dictionary } from './dictionaries';

/** One dictionary a language. What it lacks is shown in English. */
export class DictionaryLoader implements TranslateLoader {
  getTranslation(language: string): Observable<Record<string, string>> {
    return from(dictionary(language));
  }
}

/** A developer hears of a text that no dictionary has, and so does every test in a browser. */
export class MissingTexts implements MissingTranslationHandler {
  private readonly environment = inject(ENVIRONMENT);

  handle({ key }: MissingTranslationHandlerParams): string {
    // What the server says comes this way, too, but in sentences.
    if (!this.environment.production && /^[\p{Script=Latin}\d_/-]+$/u.test(key)) console.error(`No text for "${key}"`);
    return key;
  }
}

/** The interface language. The direction and `lang` of the page follow the language shown. */
@Service()
export class Language {
  private readonly translate = inject(TranslateService);
  private readonly environment = inject(ENVIRONMENT);
  private readonly storage = inject(KeyValueStore);
  private readonly native = inject(NativeStore);
  private readonly root = inject(DOCUMENT).documentElement;

  /** Also for requests, for the phone's notices and from the next start on. Fails when its texts can't be fetched. */
  async use(language: UiLanguage): Promise<void> {
    try {
      await new Promise((resolve, reject) => this.translate.use(language).subscribe({ complete: () => resolve(null), error: reject }));
      this.root.lang = languageTag(language);
      if (this.environment.rtlLanguages.includes(language)) this.root.dir = 'rtl';
      else this.root.removeAttribute('dir');
    } finally {
      void this.storage.set('translator', language);
      void this.native.set('translator', language);
    }
  }
}

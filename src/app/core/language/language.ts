import { DOCUMENT, inject, Service } from '@angular/core';
import { type MissingTranslationHandler, type MissingTranslationHandlerParams, type TranslateLoader, TranslateService } from '@ngx-translate/core';
import { from, type Observable } from 'rxjs';
import { languageTag, type UiLanguage } from '@contract/words';
import { Device } from '../../platform/device';
import { ENVIRONMENT } from '../../platform/environment';
import { NativeStore } from '../../platform/native-store';
import { pause } from '../../platform/pause';
import { KeyValueStore } from '../storage/key-value-store';
import { dictionary } from './dictionaries';
import { languageOf } from './language-choice';

const AGAIN_MS = 3_000;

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

/**
 * The interface language: the one that was chosen on this device or came with the sign-in, else the device's own.
 * The direction and `lang` of the page follow the language shown.
 */
@Service()
export class Language {
  private readonly translate = inject(TranslateService);
  private readonly environment = inject(ENVIRONMENT);
  private readonly storage = inject(KeyValueStore);
  private readonly native = inject(NativeStore);
  private readonly device = inject(Device);
  private readonly root = inject(DOCUMENT).documentElement;
  private latest?: UiLanguage;

  /** At every start of the app. Until its dictionary is there, the app shows English, or keys when there is no file at all. */
  async begin(): Promise<void> {
    const language = await this.storage.get('translator') ?? await this.ofDevice();
    await this.use(language).catch(() => void this.useLater(language));
  }

  /** A weak network may have lost it. */
  private async useLater(language: UiLanguage): Promise<void> {
    do await pause(AGAIN_MS);
    while (this.latest === language && !await this.use(language).then(() => true, () => false));
  }

  /** Shown now, and kept. Fails when its texts can't be fetched. */
  async use(language: UiLanguage): Promise<void> {
    this.latest = language;
    void this.keep(language);
    await new Promise((resolve, reject) => this.translate.use(language).subscribe({ complete: () => resolve(null), error: reject }));
    // Another one may have been chosen meanwhile.
    if (this.latest !== language) return;
    this.root.lang = languageTag(language);
    if (this.environment.rtlLanguages.includes(language)) this.root.dir = 'rtl';
    else this.root.removeAttribute('dir');
  }

  /** For requests, for the phone's notices and from the next start on. What is shown stays. */
  async keep(language: UiLanguage): Promise<void> {
    await Promise.all([this.storage.set('translator', language), this.native.set('translator', language)]);
  }

  /** Whoever chose it has left: the next start is in the device's own. */
  async forget(): Promise<void> {
    await this.keep(await this.ofDevice());
  }

  private async ofDevice(): Promise<UiLanguage> {
    return languageOf(await this.device.language(), this.environment.uiLanguages);
  }
}

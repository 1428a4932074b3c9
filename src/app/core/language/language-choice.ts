import { UI_LANGUAGES, type UiLanguage } from '@contract/words';

/** "pt-BR" gives "pt", and a language that the app doesn't have gives English. */
export function languageOf(locale: string | undefined, offered: readonly UiLanguage[] = UI_LANGUAGES): UiLanguage {
  const code = locale?.split('-')[0]?.toLowerCase();
  return offered.find(language => language === code) ?? 'en';
}

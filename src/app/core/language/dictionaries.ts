type Dictionary = Record<string, string>;

/** `before-main.ts` is a program of its own: what it leaves for the app lies here. */
const shared = globalThis as { drovoDictionary?: { language: string; texts: Promise<Dictionary> } };

const fetchDictionary = (language: string): Promise<Dictionary> =>
  fetch(`assets/i18n/${language}.json`).then(answer => answer.json());

export function fetchAhead(language: string): void {
  const texts = fetchDictionary(language);
  texts.catch(() => delete shared.drovoDictionary);
  shared.drovoDictionary = { language, texts };
}

export const dictionary = (language: string): Promise<Dictionary> =>
  shared.drovoDictionary?.language === language ? shared.drovoDictionary.texts : fetchDictionary(language);

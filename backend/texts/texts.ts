// What the backend itself writes. The code has it in English; a dictionary has every text in another language.
import { readFileSync } from 'node:fs';
import type { UiLanguage } from '../../contract/words.ts';

export type Text = keyof typeof import('./pl.json', { with: { type: 'json' } });

const dictionaries = new Map<UiLanguage, Partial<Record<Text, string>>>([['en', {}]]);

function dictionary(language: UiLanguage): Partial<Record<Text, string>> {
  const texts = dictionaries.get(language)
    ?? JSON.parse(readFileSync(new URL(`${language}.json`, import.meta.url), 'utf8')) as Record<Text, string>;
  dictionaries.set(language, texts);
  return texts;
}

/** "[name]" in the text stands for the value of that name. */
export function say(language: UiLanguage, text: Text, values: Record<string, string | number> = {}): string {
  return (dictionary(language)[text] ?? text).replace(/\[(\w+)\]/g, (whole, name) => String(values[name] ?? whole));
}

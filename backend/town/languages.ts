// Spoken languages, named in the language of the one who reads them.
import type { LanguageEntry } from '../../contract/records.ts';
import { languageTag, UI_LANGUAGES } from '../../contract/words.ts';
import { askedLanguage } from '../server/asking.ts';
import type { Person } from './town.ts';

/** ISO 639-1. An entry's id is its place here, from 1: add new ones at the end. */
const SPOKEN = [
  'en', 'pl', 'de', 'fr', 'es', 'it', 'pt', 'nl', 'sv', 'no', 'da', 'fi', 'cs', 'sk', 'hu', 'ro', 'bg', 'hr', 'sr', 'sl',
  'uk', 'ru', 'be', 'lt', 'lv', 'et', 'el', 'tr', 'ar', 'he', 'fa', 'ur', 'hi', 'bn', 'pa', 'ta', 'te', 'mr', 'zh', 'ja',
  'ko', 'vi', 'th', 'id', 'ms', 'tl', 'sw', 'zu', 'af', 'am', 'sq', 'mk', 'bs', 'ka', 'hy', 'az', 'kk', 'is', 'ga', 'ca',
];

const names = new Map<string, Intl.DisplayNames>();

function nameOf(code: string, reader: string): string {
  if (!names.has(reader)) names.set(reader, new Intl.DisplayNames([reader, 'en'], { type: 'language' }));
  return names.get(reader)!.of(code) ?? code;
}

function title(code: string): string {
  const reader = languageTag(askedLanguage());
  const name = nameOf(code, reader);
  return name.charAt(0).toLocaleUpperCase(reader) + name.slice(1);
}

export const languageEntry = (code: string): LanguageEntry =>
  ({ id: SPOKEN.indexOf(code) + 1, title: title(code), short_name: code, is_user_language: true });

/** Suggested are one's own languages and those that many people share. */
export function allLanguages(me: Person): LanguageEntry[] {
  const near = [languageTag(askedLanguage()), languageTag(me.profile.application_language), ...me.languages, 'en', 'es', 'de', 'fr'].map(code => code.slice(0, 2));
  return SPOKEN.map(languageEntry)
    .map(entry => ({ ...entry, recommended: near.includes(entry.short_name), other: !near.includes(entry.short_name) }))
    .sort((a, b) => a.title.localeCompare(b.title, languageTag(askedLanguage())));
}

/** Each in its own language, and written as it is there, so that everybody finds theirs. */
export const interfaceLanguages = (): LanguageEntry[] => UI_LANGUAGES.map((code, index) =>
  ({ id: index + 1, title: nameOf(languageTag(code), languageTag(code)), short_name: code, is_user_language: true }));

/** The code behind an entry as the app sends it back, by its id or its code. */
export function spokenLanguage(entry: unknown): string | undefined {
  const { id, short_name } = Object(entry) as Partial<LanguageEntry>;
  return SPOKEN[Number(id ?? entry) - 1] ?? SPOKEN.find(code => code === (short_name ?? entry));
}

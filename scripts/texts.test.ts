import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { UI_LANGUAGES } from '../contract/words.ts';
import { root } from './tools.ts';

const COMPLETE = ['en', 'pl', 'ar'];
const dictionary = (language: string): Record<string, string> =>
  JSON.parse(readFileSync(join(root, `public/assets/i18n/${language}.json`), 'utf8'));

/** 'key' | translate, (busy ? 'one' : 'other') | translate, translate.instant('key') */
const USES = [
  /'([^'\s]+)'\s*\|\s*translate\b/g,
  /\?\s*'([^'\s]+)'\s*:[^)}]*\)\s*\|\s*translate\b/g,
  /:\s*'([^'\s]+)'\s*\)\s*\|\s*translate\b/g,
  /\btranslate\.(?:instant|get|stream)\(\s*'([^'\s]+)'/g,
  /\btoasts\.show\(\s*'([^'\s]+)'/g,
];

function usedKeys(): Map<string, string> {
  const used = new Map<string, string>();
  for (const file of globSync('src/**/*.{ts,html}', { cwd: root })) {
    const source = readFileSync(join(root, file), 'utf8');
    for (const use of USES) for (const [, key] of source.matchAll(use)) used.set(key, file);
  }
  return used;
}

test.each(COMPLETE)('every text that a screen shows exists in "%s"', (language) => {
  const texts = dictionary(language);
  const known = new Set([...COMPLETE.flatMap((other) => Object.keys(dictionary(other))), ...usedKeys().keys()]);
  expect([...known].filter((key) => !texts[key]?.trim())).toEqual([]);
});

test('every interface language has a dictionary, and none has texts that English lacks', () => {
  const english = dictionary('en');
  for (const language of UI_LANGUAGES) {
    const strangers = Object.keys(dictionary(language)).filter((key) => !(key in english));
    expect(strangers, language).toEqual([]);
  }
});

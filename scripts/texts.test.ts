import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { UI_LANGUAGES } from '../contract/words.ts';
import { root } from './tools.ts';

const dictionary = (folder: string, language: string): Record<string, string> =>
  JSON.parse(readFileSync(join(root, folder, `${language}.json`), 'utf8'));
const english = dictionary('public/assets/i18n', 'en');

/** 'key' | translate, (busy ? 'one' : 'other') | translate, translate.instant('key'), label="key", { text: 'key' } */
const USES = [
  /'([^'\s]+)'\s*\|\s*translate\b/g,
  /\?\s*'([^'\s]+)'\s*:[^)}"]*\)\s*\|\s*translate\b/g,
  /:\s*'([^'\s]+)'\s*\)\s*\|\s*translate\b/g,
  /\btranslate\.(?:instant|get|stream)\(\s*'([^'\s]+)'/g,
  /\btoasts\.show\(\s*'([^'\s]+)'/g,
  /(?<![\w\]-])(?:label|text|hint|empty)="([^"{}\s]+)"/g,
  /\btext: '([^'\s]{2,})'/g,
];

test('every text that a screen shows exists', () => {
  const sources = globSync('src/**/*.{ts,html}', { cwd: root }).filter((file) => !file.endsWith('.test.ts')).map((file) => readFileSync(join(root, file), 'utf8'));
  const used = sources.flatMap((source) => USES.flatMap((use) => [...source.matchAll(use)].map(([, key]) => key!)));
  expect([...new Set(used)].filter((key) => !english[key]?.trim())).toEqual([]);
});

/** What the program fills in, and markup. */
const marks = (text: string): string => (text.match(/\{\{\w+\}\}|\[\w+\]|#\w+#|<\/?\w+>/g) ?? []).sort().join(' ');

test.each(UI_LANGUAGES)('"%s" has every text, with the same marks in it', (language) => {
  const app = dictionary('public/assets/i18n', language);
  const wrong = (texts: Record<string, string>, originals: Record<string, string>): string[] => [
    ...Object.keys(texts).filter((key) => !(key in originals)),
    ...Object.entries(originals).filter(([key, original]) => !texts[key]?.trim() || marks(texts[key]) !== marks(original)).map(([key]) => key),
  ];
  expect(wrong(app, english)).toEqual([]);
  if (language === 'en') return;
  const originals = Object.keys(dictionary('backend/texts', 'pl'));
  expect(wrong(dictionary('backend/texts', language), Object.fromEntries(originals.map((text) => [text, text])))).toEqual([]);
});

// npm run text -- KEY en="Send" pl="Wyślij" …: adds or replaces a text of the app, and tells in which languages it is still missing.
// npm run text -- "Enter correct city" pl="Podaj poprawne miasto" …: the same for the backend, whose code has the English text.
import { readFileSync, writeFileSync } from 'node:fs';
import { UI_LANGUAGES } from '../contract/words.ts';

const [key, ...given] = process.argv.slice(2);
const texts = new Map(given.map((text) => [text.slice(0, text.indexOf('=')), text.slice(text.indexOf('=') + 1)] as const));
if (!key || !texts.size || [...texts].some(([language, text]) => !UI_LANGUAGES.some((known) => known === language) || !text.trim())) {
  console.error('Usage: npm run text -- KEY en="…" pl="…" …');
  process.exit(1);
}

const isBackend = !texts.has('en') && !(key in dictionary('public/assets/i18n/en.json'));
const missing = UI_LANGUAGES.filter((language) => {
  if (isBackend && language === 'en') return false;
  const file = `${isBackend ? 'backend/texts' : 'public/assets/i18n'}/${language}.json`;
  const known = dictionary(file);
  const text = texts.get(language);
  if (text === undefined) return !(key in known);
  const sorted = Object.entries({ ...known, [key]: text }).sort(([a], [b]) => (a < b ? -1 : a > b ? 1 : 0));
  writeFileSync(file, JSON.stringify(Object.fromEntries(sorted), null, 2) + '\n');
  return false;
});
if (missing.length) console.log(`Still missing: ${missing.join(' ')}`);

function dictionary(file: string): Record<string, string> {
  return JSON.parse(readFileSync(file, 'utf8'));
}

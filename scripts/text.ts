// node scripts/text.ts KEY "English" "Polish" "Arabic": adds or replaces one interface text.
import { readFileSync, writeFileSync } from 'node:fs';

const [key, ...texts] = process.argv.slice(2);
if (!key || texts.length !== 3 || texts.some((text) => !text.trim())) {
  console.error('Usage: node scripts/text.ts KEY "English" "Polish" "Arabic"');
  process.exit(1);
}

['en', 'pl', 'ar'].forEach((language, index) => {
  const file = new URL(`../public/assets/i18n/${language}.json`, import.meta.url);
  const dictionary: Record<string, string> = JSON.parse(readFileSync(file, 'utf8'));
  const before = dictionary[key];
  if (before !== undefined && before !== texts[index]) console.log(`${language}: replaces "${before}"`);
  dictionary[key] = texts[index];
  const sorted = Object.fromEntries(Object.entries(dictionary).sort(([a], [b]) => (a < b ? -1 : a > b ? 1 : 0)));
  writeFileSync(file, JSON.stringify(sorted, null, 2) + '\n');
});

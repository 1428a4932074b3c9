import { languageOf } from '../core/language/language-choice';
import { keyboardInset } from './keyboard-insets.service';
import { needsUpdate } from './shared/update-rule';

test.each([
  ['pt-BR', 'pt'], ['ar-EG', 'ar'], ['PL', 'pl'], ['xx-XX', 'en'], ['', 'en'], [undefined, 'en'],
])('a device that speaks %s gets the app in %s', (locale, language) => {
  expect(languageOf(locale)).toBe(language);
});

test.each([
  ['1.12.3', '1.12.9', false],
  ['1.12.3', '1.13.0', true],
  ['1.12.3', '2.0.0', true],
  ['2.0', '1.13', false],
  ['1.9.0', '1.10.0', true],
  ['1.13', '1.12', false],
  ['1.12.3', undefined, false],
])('app %s with server %s has to be updated: %s', (app, server, update) => {
  expect(needsUpdate(app, server)).toBe(update);
});

test.each([
  ['an Android phone with the usual status bar', { ios: false, statusBar: 24 }, 300],
  ['one with a higher status bar', { ios: false, statusBar: 30 }, 330],
  ['one that leaves its navigation bar out', { ios: false, statusBar: 24, model: 'POCOPHONE F1' }, 354],
  ['one that tells no height', { ios: false, statusBar: null }, 300],
  ['an iPhone', { ios: true, statusBar: 47 }, 300],
])('the keyboard lifts the page on %s', (_phone, phone, inset) => {
  expect(keyboardInset(300, phone)).toBe(inset);
});

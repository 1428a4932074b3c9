import { commandText } from './native-bridge';
import { isFlipped } from './native-events';

test('a waiting call names the price with a point, whatever the language', () => {
  expect(commandText('open_waiting_connection', 7, 'make-deal', '12,5')).toBe('open_waiting_connection,7,make-deal,12.5');
  expect(commandText('open_waiting_connection', 7, 'standard', 36)).toBe('open_waiting_connection,7,standard,36');
  expect(commandText('lock')).toBe('lock');
});

test.each([[true, true], ['true', true], [false, false], ['false', false], [undefined, false]])(
  'a promo video with the mirror mark %s', (flip, expected) => expect(isFlipped({ url: '', flip })).toBe(expected));

import { byDay, type ChatItem, merged, withNewest } from './chat-item';
import { textParts } from './message-text/text-parts';

test.each([
  ['<b>hi</b>\r\nhttps://example.org/a?b=1.', ['<b>hi</b>\n', 'https://example.org/a?b=1', '.'], ['https://example.org/a?b=1']],
  ['example.org or me@example.org', ['example.org', ' or ', 'me@example.org'], ['https://example.org', 'mailto:me@example.org']],
  ['javascript:alert(1) file:///etc/passwd', ['javascript:alert(1) file:///etc/passwd'], []],
])('only web and mail addresses of %j become links', (text, parts, links) => {
  expect(textParts(text).map(part => part.text)).toEqual(parts);
  expect(textParts(text).flatMap(({ href }) => href ?? [])).toEqual(links);
});

const item = (id: number, more: Partial<ChatItem> = {}) =>
  ({ id, key: `${id}`, type: 'chat-message', isOwn: true, time: '10:00', date_long: '01.02.2026', time_token: id, ...more }) as ChatItem;

test('a message that comes again is shown once, in its place and under the key it had', () => {
  const shown = merged([item(3, { key: 'local' })], [item(2), item(3, { is_read: true }), item(1)]);
  expect(shown.map(({ key }) => key)).toEqual(['1', '2', 'local']);
  expect(shown[2].is_read).toBe(true);
});

test('messages that the server stores without a word about them stay apart, and give way to its history', () => {
  const asked = merged([item(1)], ['a', 'b'].map((key, index) => ({ ...item(5 + index, { key }), id: undefined })));
  expect(asked.map(({ key }) => key)).toEqual(['1', 'a', 'b']);
  expect(withNewest(asked, [item(6), item(5), item(1)], asked).map(({ id }) => id)).toEqual([1, 5, 6]);
});

test.each([
  ['nothing was missed', [1, 2, 3], [], [3, 2], [1, 2, 3]],
  ['a page and more was missed, and one came while it was loaded', [1, 2], [9], [8, 7, 6], [6, 7, 8, 9]],
  ['the same, and that one is in the page, too', [1, 2], [8], [8, 7, 6], [6, 7, 8]],
  ['some were missed, and then a page and more came', [1, 2], [5, 6, 7, 8], [8, 7, 6], [6, 7, 8]],
])('after a lost connection no gap stands between messages: %s', (_, before, live, page, shown) => {
  const [asked, came, answer] = [before, live, page].map(ids => ids.map(id => item(id)));
  expect(withNewest([...asked, ...came], answer, asked).map(({ id }) => id)).toEqual(shown);
});

test('what was removed while the connection was lost goes, and what has come since the question stays', () => {
  const asked = [item(1), item(2), item(3)];
  expect(withNewest([...asked, item(4)], [item(2)], asked).map(({ id }) => id)).toEqual([1, 2, 4]);
});

test('days stand apart, and only the last of a minute and side has a tail', () => {
  const days = byDay([item(1, { date_long: '31.01.2026' }), item(2), item(3), item(4, { isOwn: false }), item(5, { time: '10:01', isOwn: false })]);
  expect(days.map(({ date, items }) => [date, items.map(({ id, isLast }) => isLast ? -id! : id)])).toEqual([
    ['31.01.2026', [-1]], ['01.02.2026', [2, -3, -4, -5]],
  ]);
});

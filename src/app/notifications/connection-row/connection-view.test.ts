/*
 * Checks that one record reads rightly to both of its sides, and how a duration is written. Each
 * connection is read twice, once with ola's id and once with bartek's.
 */
import type { ConnectionRecord, UserSummary } from '@contract/records';
import { connectionView, durationText } from './connection-view';

const person = (id: number, nick: string): UserSummary => ({ id, nick, path_thumbnail: null, verified: false });
const [ola, bartek] = [person(1, 'ola'), person(2, 'bartek')];

// Ola is the caller in all three, yet bartek is the sender of the cancelled ones: such a record
// names as its sender the one who was asked.
test.each([
  ['he declined', { type: 'connection-cancel', sender: bartek, user: ola, connection_canceled_by: bartek }, 'Odrzucone', 'Odrzucone'],
  ['she withdrew', { type: 'connection-cancel', sender: bartek, user: ola, connection_canceled_by: ola }, 'Anulowane', 'Nieodebrane'],
  ['she called and paid', { type: 'payment-video', sender: ola, user: bartek }, 'PowiadomienieWydales', 'PowiadomieniePlatnoscVideo'],
] as const)('ola called bartek, %s', (_case, entry, hers, his) => {
  const read = (me: UserSummary) => {
    const { peer, isOutgoing, canceled, money } = connectionView(entry as unknown as ConnectionRecord, me.id);
    return [peer.nick, isOutgoing, canceled ?? money];
  };
  expect([read(ola), read(bartek)]).toEqual([['bartek', true, hers], ['ola', false, his]]);
});

// The undefined entry falls back to the parameter's default, the empty text.
test('a duration has no hours before the first one', () => {
  expect(['00:05:07', '01:00:00', undefined].map(durationText)).toEqual(['5m 7s', '1h 0m 0s', '']);
});

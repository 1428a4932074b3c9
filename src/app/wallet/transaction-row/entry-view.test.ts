/*
 * Checks `entryView` by squeezing its result into one line of text for each kind of wallet entry,
 * always seen by user 1. `entry` fills in what a case leaves out, and `read` joins the party,
 * title, sum and details in the order in which the view gives them.
 */
import type { UserSummary, WalletEntry } from '@contract/records';
import { entryView } from './entry-view';

const person = (id: number, nick: string): UserSummary => ({ id, nick, path_thumbnail: null, verified: false });
const [me, other] = [person(1, 'ola'), person(2, 'bartek')];
/**
 * Both sides are `me` unless a case says otherwise, as with a top-up or a payout. Someone else as
 * `sender` makes the entry one that `me` has earned or received.
 */
const entry = (more: Partial<WalletEntry>): WalletEntry => ({
  id: 1, value: 0, connection_time: '', tip: null, rating: null, promo_coin: null, sender: me, user: me, is_from_transaction: 0, connection_type: null,
  provision_value: 0, tip_provision_value: 0, ago: '', ...more,
});

/** "bartek: You've spent -6; TIP -1" */
const read = (more: Partial<WalletEntry>): string => {
  // Signs and dollars are joined as they are, so a zero detail reads "+0" or "-0": the view keeps
  // it.
  const { party, title, sum, details } = entryView(entry(more), me.id);
  return [`${party.nick}: ${title} ${sum.sign}${sum.dollars}`, ...details.map(({ label, sign, dollars }) => `${label} ${sign}${dollars}`)].join('; ');
};

// The payer's commission of 2 must not show up, while the earner sees both parts as one: 0.5 +
// 0.25 = 0.75. Flags come as 1 and as true.
test.each([
  ['bartek: wydales -6; TIP -1', { is_from_transaction: 1, value: 6, tip: 1, user: other, provision_value: 2 }],
  ['bartek: zarobiles +6; TIP +0; Prowizja -0.75', { is_from_transaction: true, value: 6, sender: other, provision_value: 0.5, tip_provision_value: 0.25 }],
  ['ola: doladowanieKonta +20', { value: 20 }],
  ['ola: zleconoWyplate 50; ProwizjaOperatoraPlatnosci -1; KwotaDoWyplaty 49', { value: -50, payout_status: 'ordered', paypal_provision: 1, original_value: 49 }],
  ['ola: wyplataSrodkow 50; ProwizjaOperatoraPlatnosci -0; KwotaDoWyplaty 50', { value: -50, payout_status: 'completed' }],
  ['bartek: przelewSrodkow -5', { value: -5, is_send_cash: 1, user: other, cash_sender: me, cash_receiver: other }],
  ['bartek: przelewSrodkow +5; Prowizja -0', { value: 5, is_receive_cash: 1, sender: other, cash_sender: other, cash_receiver: me }],
  ['ola: weryfikacjaKonta -9', { value: -9, is_from_verification: true }],
  ['ola: bonus5dollar +5', { value: 5, is_from_bonus5_dollar: true }],
] satisfies [string, Partial<WalletEntry>][])('%s', (text, more) => {
  expect(read(more)).toBe(text);
});

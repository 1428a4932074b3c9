/*
 * Checks the rules around a request for a call as plain functions, without services or a screen.
 * The obstacle cases each lay a small change over one reply that lets a call through, so a row
 * names just what differs. The other tests feed in sides and fixed random numbers and compare
 * whole results.
 */
import type { PresenceReply } from '@contract/replies';
import { obstacleTo } from './obstacle';
import { pairChange } from './pair-presence';
import { progressSteps } from './progress-steps';

const REACHABLE: PresenceReply = {
  status: 'free', status_title: 'free', active_now: true, last_login_at: { title: 'secondsAgo', value: 1 },
  blocked: false, my_wallet: 1, price: 36, my_profile_status: 'free', pending_incoming_connection: false,
};

test('What stands between a client and a call, and what an agreed price gets past', () => {
  // Rows with several changes fix the order of the answers: an empty wallet comes before a block,
  // a block before being away, ringing before busy. An agreed price lifts only 'ownCall' and
  // 'busy'.
  const cases: [change: Partial<PresenceReply>, obstacle: string | null, whenAgreed: string | null][] = [
    [{}, null, null],
    [{ my_wallet: 0.99 }, 'wallet', 'wallet'],
    [{ my_wallet: 0, active_now: false, blocked: true }, 'wallet', 'wallet'],
    [{ active_now: false }, 'away', 'away'],
    [{ active_now: false, blocked: true }, 'blocked', 'blocked'],
    [{ my_profile_status: 'taken' }, 'ownCall', null],
    [{ pending_incoming_connection: true, status_title: 'taken' }, 'ringing', 'ringing'],
    [{ blocked: true }, 'blocked', 'blocked'],
    [{ status_title: 'online' }, null, null],
    [{ status_title: 'taken' }, 'busy', null],
    [{ status_title: 'offline' }, 'busy', null],
  ];
  // The change stays in each result, so a failed comparison shows which row it belongs to.
  expect(cases.map(([change]) => [change, obstacleTo({ ...REACHABLE, ...change }, false), obstacleTo({ ...REACHABLE, ...change }, true)]))
    .toEqual(cases);
});

test('A call never shows those who are out of sight', () => {
  const [ola, bartek] = [{ id: 1 }, { id: 2 }];
  expect(pairChange({ ...ola, status: 'free' }, { ...bartek, status: 'free' }, 'taken')).toEqual({ user1: 1, user2: 2, status: 'taken' });
  // The ghost's id gives way to the other's, so 1 stands in both places.
  expect(pairChange({ ...ola, status: 'free' }, { ...bartek, status: 'ghost' }, 'taken')).toEqual({ user1: 1, user2: 1, status: 'taken' });
  expect(pairChange({ ...ola, status: 'offline' }, { ...bartek, status: 'free' }, 'free')).toEqual({ user1: 2, user2: 2, status: 'free' });
  expect(pairChange({ ...ola, status: 'offline' }, { ...bartek, status: 'ghost' }, 'free')).toBeNull();
});

test('The bar grows to its end and takes two to three and a half seconds', () => {
  for (const random of [0, 0.5, 0.999]) {
    const steps = progressSteps(() => random);
    const values = steps.map(({ value }) => value);
    // Equal neighbours pass, which matters at 0.999, where the value reaches 100 before the last
    // steps.
    expect(values).toEqual(values.toSorted((a, b) => a - b));
    expect(values.at(-1)).toBe(100);
    const time = steps.reduce((sum, step) => sum + step.time, 0);
    expect([time >= 2000, time <= 3500]).toEqual([true, true]);
  }
});

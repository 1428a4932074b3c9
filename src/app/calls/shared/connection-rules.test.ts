/*
 * Checks the rules that calls and jobs share, as plain functions on plain data. Each obstacle row
 * changes one passing reply and is asked three times: for a video call, for a video call with an
 * agreed price, and for a job. The second test covers whose ids are named when a presence changes.
 */
import type { PresenceReply } from '@contract/replies';
import { obstacleTo } from './obstacle';
import { pairChange } from './pair-presence.service';

const REACHABLE: PresenceReply = {
  status: 'free', status_title: 'free', active_now: true, last_login_at: { title: 'secondsAgo', value: 1 },
  blocked: false, my_wallet: 1, price: 36, my_profile_status: 'free', pending_incoming_connection: false,
};

test('What stands between a client and a call, what an agreed price gets past, and what stands against a job', () => {
  // The order differs by kind: with an empty wallet and a block at once, a call answers 'wallet'
  // but a job 'blocked'. Being away doesn't stop a job, and a pending connection on somebody taken
  // is 'ringing' for a call, 'busy' for a job.
  const cases: [change: Partial<PresenceReply>, call: string | null, agreedCall: string | null, job: string | null][] = [
    [{}, null, null, null],
    [{ my_wallet: 0.99 }, 'wallet', 'wallet', 'wallet'],
    [{ my_wallet: 0, active_now: false, blocked: true }, 'wallet', 'wallet', 'blocked'],
    [{ active_now: false }, 'away', 'away', null],
    [{ active_now: false, blocked: true }, 'blocked', 'blocked', 'blocked'],
    [{ my_profile_status: 'taken' }, 'ownCall', null, 'ownCall'],
    [{ pending_incoming_connection: true, status_title: 'taken' }, 'ringing', 'ringing', 'busy'],
    [{ blocked: true }, 'blocked', 'blocked', 'blocked'],
    [{ status_title: 'online' }, null, null, null],
    [{ status_title: 'taken' }, 'busy', null, 'busy'],
    [{ status_title: 'offline' }, 'busy', null, 'busy'],
  ];
  // Each row is rebuilt from its change and the three answers, then the whole table is compared at
  // once.
  expect(cases.map(([change]) => {
    const reply = { ...REACHABLE, ...change };
    return [change, obstacleTo('video', reply), obstacleTo('video', reply, true), obstacleTo('location', reply)];
  })).toEqual(cases);
});

test('A connection never shows those who are out of sight', () => {
  const [ola, bartek] = [{ id: 1 }, { id: 2 }];
  expect(pairChange({ ...ola, status: 'free' }, { ...bartek, status: 'free' }, 'taken')).toEqual({ user1: 1, user2: 2, status: 'taken' });
  expect(pairChange({ ...ola, status: 'free' }, { ...bartek, status: 'ghost' }, 'taken')).toEqual({ user1: 1, user2: 1, status: 'taken' });
  // Ola is out of sight, so Bartek's 2 fills both places.
  expect(pairChange({ ...ola, status: 'offline' }, { ...bartek, status: 'free' }, 'free')).toEqual({ user1: 2, user2: 2, status: 'free' });
  expect(pairChange({ ...ola, status: 'offline' }, { ...bartek, status: 'ghost' }, 'free')).toBeNull();
});

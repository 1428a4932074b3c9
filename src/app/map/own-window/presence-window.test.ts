/*
 * Checks `PresenceWindow` against stubs of its server, storage, socket and geolocation: that an
 * end written in another time zone's clock is read as the right moment, and what opening does when
 * the device can't be found. The stubs read `reply`, `stored` and `position` when called, so a
 * test can change them after the service has been created, and `saved` collects what was sent to
 * the server.
 */
import { TestBed } from '@angular/core/testing';
import type { OwnPosition, PositionReply } from '@contract/replies';
import { holder } from '../../core/events/holder';
import { SocketChannel } from '../../core/events/socket-channel';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { Geolocation } from '../../platform/geolocation';
import { ApiUserLocation } from '../api-user-location';
import { PresenceWindow } from './presence-window.service';

const WARSAW = { latitude: 52.2, longitude: 21 };
const HOUR = 3_600_000;
/**
 * In July this is 14:00 in Warsaw, two hours ahead of UTC.
 */
const UNTIL = new Date('2027-07-01T12:00:00Z');

let stored: unknown;
let saved: OwnPosition[];
let reply: PositionReply;
let position: () => Promise<typeof WARSAW>;

beforeEach(() => {
  // The clock starts at 09:00 UTC. An end that has passed would leave `until` null.
  vi.useFakeTimers({ now: UNTIL.getTime() - 3 * HOUR });
  stored = null;
  saved = [];
  position = async () => WARSAW;
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiUserLocation, useValue: { getUserPosition: async () => reply, setUserPosition: async (place: OwnPosition) => saved.push(place) } },
      { provide: Geolocation, useValue: { position: () => position(), watch: () => () => undefined } },
      { provide: KeyValueStore, useValue: { get: async () => stored, set: async (_: string, value: unknown) => void (stored = value) } },
      { provide: SocketChannel, useValue: { on: () => () => undefined, emit: () => undefined, onConnected: () => () => undefined } },
      { provide: UserProvider, useValue: { currentUser: holder({ id: 2 }) } },
    ],
  });
});

afterEach(() => vi.useRealTimers());

// The three texts name one moment, 12:00 UTC: London is an hour ahead in July, Tokyo nine ahead,
// New York four behind.
test.each([
  ['Europe/London', '2027-07-01 13:00:00'],
  ['Asia/Tokyo', '2027-07-01 21:00:00'],
  ['America/New_York', '2027-07-01 08:00:00'],
])('a window that was opened on a clock of %s ends at the same moment everywhere', async (timezone, valid_until_with_user_timezone) => {
  reply = { ...WARSAW, timezone, valid_until_with_user_timezone };
  const window = TestBed.inject(PresenceWindow);
  // Nothing is stored, so the window counts as another device's and its end is worked out from the
  // text and the time zone.
  await window.read();
  expect(window.until()).toEqual(UNTIL);
});

test('who can no longer be found is not shown where they were, but may stay longer where others see them', async () => {
  const window = TestBed.inject(PresenceWindow);
  await window.locate();
  // The place was measured just now and would count as fresh, but a failed `locate` resets that,
  // so `open` has to measure again.
  position = () => Promise.reject(new Error());
  await expect(window.locate()).rejects.toThrow();
  await expect(window.open(UNTIL)).rejects.toThrow();
  // No window was open, so there was no sent place to fall back on: nothing reached the server.
  expect([saved, window.until()]).toEqual([[], null]);

  position = async () => WARSAW;
  await window.open(new Date(UNTIL.getTime() - HOUR));
  // An hour makes the measured place stale, while the window, open until 11:00 UTC, still has an
  // hour to run.
  vi.advanceTimersByTime(HOUR);
  position = () => Promise.reject(new Error());
  // Measuring fails, but the window is open, so the place sent before is used again with the new
  // end.
  await window.open(UNTIL);
  // The ends are in Warsaw time: 11:00 UTC is 13:00, and 12:00 UTC is 14:00.
  expect(saved.map(({ latitude, valid_until }) => [latitude, valid_until])).toEqual([[52.2, '2027-07-01 13:00:00'], [52.2, '2027-07-01 14:00:00']]);
});

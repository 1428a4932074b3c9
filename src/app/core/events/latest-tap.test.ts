import { TestBed } from '@angular/core/testing';
import { EventBus } from './event-bus';
import { LatestTap } from './latest-tap';

test('of taps on what is still loading only the latest counts, and none after the session has ended', async () => {
  const taps = TestBed.inject(LatestTap);
  const bus = TestBed.inject(EventBus);
  const { promise: loaded, resolve } = Promise.withResolvers<string>();
  const early = ['chat', 'profile', 'call'].map(name => taps.of(async () => `${name}, ${await loaded}`));
  resolve('loaded');
  expect(await Promise.all(early)).toEqual([null, null, 'call, loaded']);

  const late = taps.of(async () => 'chat');
  bus.publish('session:ended');
  expect(await late).toBeNull();

  const missing = vi.fn();
  bus.subscribe('app:panel-missing', missing);
  expect([await taps.of(() => Promise.reject(new Error('offline'))), missing.mock.calls.length]).toEqual([null, 1]);
});

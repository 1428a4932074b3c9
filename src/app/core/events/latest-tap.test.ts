import { TestBed } from '@angular/core/testing';
import { Opened } from '../panels/opened';
import { EventBus } from './event-bus';
import { LatestTap } from './latest-tap';

test('of taps on what is still loading only the latest counts, and none after Back or the end of the session', async () => {
  const taps = TestBed.inject(LatestTap);
  const bus = TestBed.inject(EventBus);
  const { promise: loaded, resolve } = Promise.withResolvers<string>();
  const early = ['chat', 'profile', 'call'].map(name => taps.of(async () => `${name}, ${await loaded}`));
  resolve('loaded');
  expect(await Promise.all(early)).toEqual([null, null, 'call, loaded']);

  for (const end of [() => bus.publish('session:ended'), () => TestBed.inject(Opened).dismissTop()]) {
    const late = taps.of(async () => 'chat');
    void end();
    expect(await late).toBeNull();
  }
  expect(await TestBed.inject(Opened).dismissTop()).toBe(false);

  const missing = vi.fn();
  bus.subscribe('app:panel-missing', missing);
  expect([await taps.of(() => Promise.reject(new Error('offline'))), missing.mock.calls.length]).toEqual([null, 1]);
});

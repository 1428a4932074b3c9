import { stopwatch } from './connection-clock';

const MINUTE = 60_000;

test.each<[string, { jump: number; longestSleep?: number }, number]>([
  ['has slept in a job', { jump: 10 * MINUTE }, 610],
  ['has slept for a moment in a call', { jump: 9_000, longestSleep: 15 }, 19],
  ['was set back', { jump: -10 * MINUTE }, 10],
  ['was set ahead in a call', { jump: 10 * MINUTE, longestSleep: 15 }, 10],
])('Ten seconds by the clock of a phone that %s', (_case, { jump, longestSleep }, seconds) => {
  vi.useFakeTimers({ toFake: ['Date', 'performance'] });
  const passed = stopwatch(longestSleep);
  vi.advanceTimersByTime(4_000);
  vi.setSystemTime(Date.now() + jump);
  passed();
  vi.advanceTimersByTime(6_000);
  expect(passed()).toBe(seconds);
  vi.useRealTimers();
});

import { type BackStep, stepFrom } from './back-steps';

test.each<[string, string, boolean, BackStep]>([
  ['the start tab: leaves the app', 'start', false, 'leaveApp'],
  ['another tab: goes to the start tab', 'maps', true, 'startTab'],
  ['a call page: nothing', 'video-chat-module', true, 'stay'],
  ['any other page: the one before it', 'wallet', true, 'previousPage'],
  ['the first page: leaves the app', 'auth', false, 'leaveApp'],
])('%s', (_title, page, canGoBack, step) => {
  expect(stepFrom(page, canGoBack)).toBe(step);
});

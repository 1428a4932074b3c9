import { defineConfig } from '@playwright/test';
import { findChromium } from '../scripts/tools.ts';
import { CHROMIUM_ARGS } from './support/people.ts';

export default defineConfig({
  testDir: '.',
  testMatch: '*.test.ts',
  outputDir: '../tmp/e2e',
  globalSetup: './support/build.ts',
  fullyParallel: true,
  // The longest journey is a call. Begun last, it would run alone at the end.
  projects: [
    { name: 'calls', testMatch: 'video-call.test.ts' },
    { name: 'others', testIgnore: 'video-call.test.ts' },
  ],
  workers: '50%',
  forbidOnly: !!process.env['CI'],
  retries: process.env['CI'] ? 1 : 0,
  // Enough for a machine that is busy with something else.
  timeout: 180_000,
  // Below `SILENCE.over`: after that the app finds out by itself what it should have been told.
  expect: { timeout: 14_000 },
  use: {
    launchOptions: { executablePath: findChromium(), args: CHROMIUM_ARGS },
    screenshot: 'only-on-failure',
    actionTimeout: 30_000,
  },
});

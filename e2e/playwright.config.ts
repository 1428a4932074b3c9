import { defineConfig } from '@playwright/test';
import { findChromium } from '../scripts/tools.ts';
import { CHROMIUM_ARGS } from './support/people.ts';

export default defineConfig({
  testDir: '.',
  testMatch: '*.test.ts',
  outputDir: '../tmp/e2e',
  globalSetup: './support/build.ts',
  fullyParallel: true,
  workers: '50%',
  forbidOnly: !!process.env['CI'],
  retries: process.env['CI'] ? 1 : 0,
  timeout: 45_000,
  expect: { timeout: 8_000 },
  use: {
    launchOptions: { executablePath: findChromium(), args: CHROMIUM_ARGS },
    screenshot: 'only-on-failure',
    actionTimeout: 10_000,
  },
});

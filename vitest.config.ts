// Tests of what Node runs. Those of the app run through the Angular CLI.
import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['{backend,contract,scripts}/**/*.test.ts'],
    globals: true,
    // A busy machine is no fault.
    testTimeout: 30_000,
    expect: { poll: { timeout: 10_000 } },
  },
});

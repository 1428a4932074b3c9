/*
 * Replaces chance with a fixed number, low, middle and nearly 1: with 0 the eleven steps last 2200
 * ms, with 0.999 they last 3200.
 */
import { progressSteps } from './progress-steps';

test('The bar grows to its end and takes two to three and a half seconds', () => {
  for (const random of [0, 0.5, 0.999]) {
    const steps = progressSteps(() => random);
    const values = steps.map(({ value }) => value);
    expect(values).toEqual(values.toSorted((a, b) => a - b));
    expect(values.at(-1)).toBe(100);
    const time = steps.reduce((sum, step) => sum + step.time, 0);
    expect([time >= 2000, time <= 3500]).toEqual([true, true]);
  }
});

import { timerAt } from './clock.ts';

test('The clock shows hours once there are any, and what the paid seconds cost', () => {
  const cases: [seconds: number, hourlyPrice: number, human: string, price: string, nextPrice: string][] = [
    [1, 30, '00:01', '0.01', '0.02'],
    [61, 30, '01:01', '0.51', '0.52'],
    [100, 36, '01:40', '1.00', '1.01'],
    [3599, 36, '59:59', '35.99', '36.00'],
    [3600, 36, '01:00:00', '36.00', '36.01'],
    [36_000, 0, '10:00:00', '0.00', '0.00'],
  ];
  expect(cases.map(([seconds, hourlyPrice]) => {
    const { human, price, nextPrice } = timerAt(seconds, hourlyPrice);
    return [seconds, hourlyPrice, human, price, nextPrice];
  })).toEqual(cases);
});

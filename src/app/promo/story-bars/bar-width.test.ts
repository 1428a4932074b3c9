/*
 * Checks which bars have a place around the current story and how wide they are at least, for rows
 * at and just above the limit for even sharing and for a long row near its start, middle and end.
 */
import { barWidth } from './bar-width';

test.each<[count: number, current: number, first: number, last: number, widths: string]>([
  [15, 7, 0, 14, ''],
  [16, 0, 0, 15, '0:30 1:30 2:30 3:30 4:30 5:20 6:10'],
  [16, 3, 0, 15, '0:20 1:30 2:30 3:30 4:30 5:30 6:20 7:10'],
  [25, 9, 0, 19, '5:10 6:20 7:30 8:30 9:30 10:30 11:30 12:20 13:10'],
  [25, 10, 1, 19, '6:10 7:20 8:30 9:30 10:30 11:30 12:30 13:20 14:10'],
  [25, 16, 6, 24, '12:10 13:20 14:30 15:30 16:30 17:30 18:30 19:20 20:10'],
])('of %i stories, number %i has bars %i to %i around it', (count, current, first, last, widths) => {
  const bars = Array.from({ length: count }, (_, index) => ({ index, width: barWidth(index, current, count) }));
  const shown = bars.filter(({ width }) => width !== null);
  expect([shown[0]!.index, shown.at(-1)!.index, shown.length]).toEqual([first, last, last - first + 1]);
  // A width of 0 is falsy and drops out here: with 25 stories and number 9 current, bars 0 to 19
  // are shown, but only 5 to 13 have a minimum width to compare.
  expect(shown.filter(({ width }) => width).map(({ index, width }) => `${index}:${width}`).join(' ')).toBe(widths);
});

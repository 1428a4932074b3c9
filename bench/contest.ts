/** Something that is measured side by side. */
export interface Contest {
  /** What each run of a side answers, by name. */
  figures: Record<string, { unit: string; limit?: number; /** At the median, at most as many times the other side's figure. */ timesTheOther?: number }>;
  /** Ours first, then what it is compared with. */
  sides: Record<string, () => Promise<Record<string, number>>>;
  /** When it takes more of them than the others. */
  runs?: number;
}

/** Sides run in turns, so that whatever else the machine does at a time touches them all. */
export async function measure({ figures, sides, runs: own }: Contest, all: number): Promise<void> {
  const runs = own ?? all;
  const results: Record<string, Record<string, number>[]> = {};
  for (const run of Object.values(sides)) await run(); // warms up
  for (let turn = 0; turn < runs; turn++) {
    for (const [side, run] of Object.entries(sides)) (results[side] ??= []).push(await run());
  }
  for (const [figure, { unit, limit, timesTheOther }] of Object.entries(figures)) {
    const most = limit ? `${limit} ${unit}` : timesTheOther && `${timesTheOther} times the other`;
    console.log(`\n${figure}${most ? ` (limit: ${most})` : ''}`);
    for (const [side, samples] of Object.entries(results)) {
      const sorted = samples.map((sample) => sample[figure]).sort((a, b) => a - b);
      const middle = (sorted[Math.floor((runs - 1) / 2)] + sorted[Math.ceil((runs - 1) / 2)]) / 2;
      const [median, least, most] = [middle, sorted[0], sorted[runs - 1]].map((value) => value.toFixed(0));
      console.log(`  ${side.padEnd(20)} ${median.padStart(6)} ${unit}   ${least} to ${most}`);
    }
  }
}

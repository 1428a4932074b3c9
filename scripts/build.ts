import { createHash } from 'node:crypto';
import { existsSync, globSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { compileAhead } from './compile-ahead.ts';
import { capture, root, type Run } from './tools.ts';

export const dist = join(root, 'dist');
/** What the app in dist/ was built from. A new build empties the folder first. */
const stamp = join(dist, '.sources');
const SOURCES = ['{src,contract,public}/**/*.*', '{angular,tsconfig,tsconfig.app,package-lock}.json', 'scripts/{split-barrels.mjs,static-blocks.mjs,compile-ahead.ts}'];

/** By content: npm, Git and editors also write files that stay the same. */
function sources(): string {
  const hash = createHash('sha256');
  for (const path of globSync(SOURCES, { cwd: root }).sort()) hash.update(path).update(readFileSync(join(root, path)));
  return hash.digest('hex');
}

export function built(): 'fresh' | 'old' | 'missing' {
  if (!existsSync(join(dist, 'index.html'))) return 'missing';
  return existsSync(stamp) && readFileSync(stamp, 'utf8') === sources() ? 'fresh' : 'old';
}

/** Builds the app into dist/ unless no source has changed since the last time. */
export async function tryBuild(): Promise<Run> {
  if (built() === 'fresh') return { code: 0, output: '' };
  const begin = sources(); // what is saved during the build may not be in it
  const run = await capture('ng', ['build', '--progress=false']);
  if (run.code) return run;
  compileAhead(dist);
  writeFileSync(stamp, begin);
  return run;
}

/** The same, and the end of the program when it fails. */
export async function build(): Promise<void> {
  if (built() !== 'fresh') console.log('Building the app…');
  const { code, output } = await tryBuild();
  if (!code) return;
  console.error(output);
  process.exit(code);
}

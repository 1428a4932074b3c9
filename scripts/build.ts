import { readdirSync, statSync, utimesSync } from 'node:fs';
import { join } from 'node:path';
import { capture, root, type Run } from './tools.ts';

export const dist = join(root, 'dist');
const page = join(dist, 'index.html');
const SOURCES = ['src', 'contract', 'public', 'angular.json', 'tsconfig.json', 'tsconfig.app.json', 'package-lock.json'];

/** Folders count, since a removed file leaves no trace but there. */
const changed = (path: string): number => {
  const stats = statSync(path);
  const inside = stats.isDirectory() ? readdirSync(path).map((name) => changed(join(path, name))) : [];
  return Math.max(stats.mtimeMs, ...inside);
};

export function built(): 'fresh' | 'old' | 'missing' {
  const time = statSync(page, { throwIfNoEntry: false })?.mtimeMs;
  if (!time) return 'missing';
  return time > Math.max(...SOURCES.map((path) => changed(join(root, path)))) ? 'fresh' : 'old';
}

/** Builds the app into dist/ unless no source has changed since the last time. */
export async function tryBuild(): Promise<Run> {
  if (built() === 'fresh') return { code: 0, output: '' };
  const begin = new Date();
  const run = await capture('ng', ['build', '--progress=false']);
  if (!run.code) utimesSync(page, begin, begin); // a source saved during the build is newer than the build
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

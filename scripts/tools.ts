// What the commands of this folder share.
import { type ChildProcess, type SpawnOptions, spawn, spawnSync } from 'node:child_process';
import { accessSync, constants, existsSync, readFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';

export const root = join(import.meta.dirname, '..');

/** Starts a tool of node_modules on the Node that runs this. */
export const start = (tool: string, args: string[], options: SpawnOptions = {}): ChildProcess =>
  spawn(process.execPath, [join(root, 'node_modules/.bin', tool), ...args], {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    ...options,
  });

/**
 * Also ends the caller when npm was ended by a signal: npm passes it to its shell alone, and Debian's keeps it to itself.
 */
export function endWithNpm(): void {
  const parent = process.ppid;
  if (!process.env['npm_lifecycle_event']) return;
  const watch = setInterval(() => {
    if (process.ppid === parent) return;
    clearInterval(watch);
    process.kill(process.pid, 'SIGTERM');
  }, 500).unref();
}

export const exitCode = (child: ChildProcess): Promise<number> =>
  new Promise((resolve) => child.once('close', (code) => resolve(code ?? 1)));

export interface Run {
  code: number;
  output: string;
}

/** Runs a tool to its end and keeps what it says. */
export async function capture(tool: string, args: string[]): Promise<Run> {
  const child = start(tool, args, { stdio: ['ignore', 'pipe', 'pipe'] });
  let output = '';
  child.stdout?.on('data', (text) => (output += text));
  child.stderr?.on('data', (text) => (output += text));
  return { code: await exitCode(child), output };
}

/** Packages that came with the last pull. */
export function installNewPackages(): void {
  const { dependencies, devDependencies } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));
  const missing = Object.keys({ ...dependencies, ...devDependencies }).filter(
    (name) => !existsSync(join(root, 'node_modules', name)),
  );
  if (!missing.length) return;
  console.log(`Installing ${missing.join(', ')}…`);
  const { status } = spawnSync('npm install --loglevel=error', { cwd: root, stdio: 'inherit', shell: true });
  if (status) process.exit(status);
}

/** The browser for tests and pictures: the setting `CHROMIUM`, or the first that PATH knows. */
export function findChromium(): string {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
  const onPath = (process.env['PATH'] ?? '').split(delimiter).flatMap((folder) => names.map((name) => join(folder, name)));
  const found = [process.env['CHROMIUM'], ...onPath].find((path) => path && isProgram(path));
  if (found) return found;
  console.error(
    'Chromium is missing: install it (Debian: sudo apt-get install chromium) or set CHROMIUM to the path of Chromium or Chrome.',
  );
  process.exit(1);
}

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

// Chromium compiles each function of a script when it is first called. The first bundle is nearly all called at the start:
// with this as its first line, it is compiled as a whole, on another thread and while it still arrives.
import { createHash } from 'node:crypto';
import { existsSync, globSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './tools.ts';

const LINE = '//# allFunctionsCalledOnLoad\n';

const change = (path: string, edit: (text: string) => string): void => writeFileSync(path, edit(readFileSync(path, 'utf8')));
const integrity = (script: string): string => createHash('sha384').update(script).digest('base64');

export function compileAhead(folder: string): void {
  for (const path of globSync(join(folder, 'main-*.js'))) {
    const script = readFileSync(path, 'utf8');
    if (script.startsWith(LINE)) continue;
    writeFileSync(path, LINE + script);
    change(join(folder, 'index.html'), (page) => page.replace(integrity(script), integrity(LINE + script)));
    // Each semicolon is a line.
    if (existsSync(`${path}.map`)) change(`${path}.map`, (map) => map.replace('"mappings":"', '"mappings":";'));
  }
}

if (import.meta.main) compileAhead(join(root, 'dist'));

// Type-checks everything without building it: the app with its templates, and the programs that Node runs.
import { spawn } from 'node:child_process';
import { fileURLToPath } from 'node:url';

const run = (tool: string, ...args: string[]): Promise<number> =>
  new Promise((resolve) => {
    const path = fileURLToPath(new URL(`../node_modules/${tool}`, import.meta.url));
    spawn(process.execPath, [path, ...args], { stdio: ['ignore', 'inherit', 'inherit'] }).on('close', (code) =>
      resolve(code ?? 1),
    );
  });

const codes = await Promise.all([
  run('@angular/compiler-cli/bundles/src/bin/ngc.js', '-p', 'tsconfig.test.json', '--noEmit'),
  run('typescript/bin/tsc', '-p', 'tsconfig.node.json'),
]);
process.exit(Math.max(...codes));

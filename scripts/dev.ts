// Rebuilds the app and restarts the backend whenever their files are saved.
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { ports } from './ports.ts';
import { endWithNpm, root, start } from './tools.ts';

const folder = join(root, 'tmp/dev');
const build = start('ng', ['build', '--watch', '--configuration=development', `--output-path=${folder}`], { stdio: ['ignore', 'pipe', 'inherit'] });
// It tells the name of every bundle. Errors come by another way.
build.stdout?.on('data', (text) => /generation complete/.test(text) && console.log(`Built: http://localhost:${ports().app}`));
const servers = spawn(process.execPath, ['--watch', '--watch-preserve-output', join(root, 'scripts/serve.ts'), join(folder, 'browser')], {
  stdio: ['ignore', 'inherit', 'inherit'],
});
process.on('SIGINT', () => {}); // Ctrl-C reaches both; this waits until they have ended
process.once('SIGTERM', () => [build, servers].forEach((child) => child.kill()));
endWithNpm();

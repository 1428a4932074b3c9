// Rebuilds the app and restarts the backend whenever their files are saved.
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { root, start } from './tools.ts';

const folder = join(root, 'tmp/dev');
start('ng', ['build', '--watch', '--configuration=development', `--output-path=${folder}`]);
spawn(process.execPath, ['--watch', '--watch-preserve-output', join(root, 'scripts/serve.ts'), join(folder, 'browser')], {
  stdio: ['ignore', 'inherit', 'inherit'],
});
process.on('SIGINT', () => {}); // Ctrl-C reaches both; this waits until they have ended

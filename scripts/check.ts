// Checks types and imports without building: the app with its templates, and the programs that Node runs.
import { exitCode, installNewPackages, start } from './tools.ts';

installNewPackages();
const codes = await Promise.all([
  exitCode(start('ngc', ['-p', 'tsconfig.test.json', '--noEmit'])),
  exitCode(start('tsc', ['-p', 'tsconfig.node.json'])),
  exitCode(
    start('eslint', ['.', '--quiet', '--cache', '--cache-location', 'tmp/eslint-quick/'], {
      env: { ...process.env, QUICK_LINT: '1' },
    }),
  ),
]);
process.exit(Math.max(...codes));

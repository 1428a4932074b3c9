// Checks types and imports without building: the app with its templates, and the programs that Node runs.
import { exitCode, installNewPackages, LINT, start } from './tools.ts';

installNewPackages();
const codes = await Promise.all([
  exitCode(start('ngc', ['-p', 'tsconfig.test.json', '--noEmit'])),
  exitCode(start('tsc', ['-p', 'tsconfig.node.json'])),
  exitCode(start('eslint', [...LINT, '--quiet'])),
]);
process.exit(Math.max(...codes));

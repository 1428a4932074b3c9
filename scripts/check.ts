// Type-checks everything without building it: the app with its templates, and the programs that Node runs.
import { exitCode, installNewPackages, start } from './tools.ts';

installNewPackages();
const codes = await Promise.all([
  exitCode(start('ngc', ['-p', 'tsconfig.test.json', '--noEmit'])),
  exitCode(start('tsc', ['-p', 'tsconfig.node.json'])),
]);
process.exit(Math.max(...codes));

// Type-checks everything without building it: the app with its templates, and the programs that Node runs.
import { exitCode, start } from './tools.ts';

const codes = await Promise.all([
  exitCode(start('ngc', ['-p', 'tsconfig.test.json', '--noEmit'])),
  exitCode(start('tsc', ['-p', 'tsconfig.node.json'])),
]);
process.exit(Math.max(...codes));

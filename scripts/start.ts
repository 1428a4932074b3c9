import { build } from './build.ts';
import { endWithNpm, installNewPackages } from './tools.ts';

endWithNpm();
installNewPackages();
await build();
await import('./serve.ts');

import { build } from './build.ts';
import { installNewPackages } from './tools.ts';

installNewPackages();
await build();
await import('./serve.ts');

import { build } from './build.ts';

await build();
await import('./serve.ts');

// What holds for everybody: the version that the app should have, and whether the service takes a break.
import { readFileSync } from 'node:fs';
import { ofTown } from './backend.ts';

const { version } = JSON.parse(readFileSync(new URL('../../package.json', import.meta.url), 'utf8')) as { version: string };

export const service = ofTown(() => ({ version, technicalBreak: false }));

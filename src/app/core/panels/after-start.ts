import { pause } from '../../platform/pause';

/**
 * The first screen comes with the first bundle, which may not outgrow its budget. When to load what it does without, but what
 * has to be there should the network go.
 */
export const afterStart = (): Promise<void> => pause(2_000);

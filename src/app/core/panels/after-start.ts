/** When to load what the first screen does without, but what has to be there should the network go. */
export const afterStart = (): Promise<void> => new Promise(resolve => setTimeout(resolve, 2_000));

// What jsdom lacks and the app's stores need.
import 'fake-indexeddb/auto';

const turns = new Map<string, Promise<unknown>>();
Object.defineProperty(navigator, 'locks', {
  value: {
    request(name: string, work: () => Promise<unknown>) {
      const turn = (turns.get(name) ?? Promise.resolve()).then(work);
      turns.set(name, turn.catch(() => undefined));
      return turn;
    },
    // There is no other tab.
    query: async () => ({ held: [] }),
  },
});

// A busy machine is no fault.
vi.setConfig({ testTimeout: 30_000 });
const { waitFor } = vi;
vi.waitFor = (callback, options = 10_000) => waitFor(callback, options);

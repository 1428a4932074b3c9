// What jsdom lacks and the app's stores need.
import 'fake-indexeddb/auto';

vi.setConfig({ testTimeout: 30_000 }); // a busy machine is no fault

// What jsdom lacks and the app's stores need.
import 'fake-indexeddb/auto';

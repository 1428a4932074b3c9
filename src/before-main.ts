// A small file of its own that runs while the program is still on its way. What is stored decides what the app shows
// first, and a browser takes long to open a storage for the first time: the program then finds it open.
import { openStorage } from './app/core/storage-connection';

openStorage().catch(() => undefined);

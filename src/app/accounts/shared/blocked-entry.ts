import { Service, signal } from '@angular/core';

/** The backend lets nobody in from here. The notice stays until the app starts anew. */
@Service()
export class BlockedEntry {
  readonly shown = signal(false);
}

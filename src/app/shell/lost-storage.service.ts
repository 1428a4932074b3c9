import { inject, Service } from '@angular/core';
import { StartGate } from '../core/helpers/start-gate';
import { KeyValueStore } from '../core/storage/key-value-store';
import { AppWindow } from '../platform/app-window';

/**
 * Some web views take the storage away from an app in the background, and give it back only to a page that is loaded
 * anew. Calls and payments come first: until they are over, the app lives on what it remembers.
 */
@Service()
export class LostStorage {
  private readonly storage = inject(KeyValueStore);
  private readonly gate = inject(StartGate);
  private readonly window = inject(AppWindow);

  begin(): void {
    void this.storage.lost.then(() => this.gate.whenFree()).then(() => this.window.reload());
  }
}

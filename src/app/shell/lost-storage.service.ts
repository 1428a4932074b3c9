import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { isConnectionPage } from '../calls/shared/connection-pages';
import { Layers } from '../core/panels/layers';
import { KeyValueStore } from '../core/storage/key-value-store';
import { AppWindow } from '../platform/app-window';
import { ADD_CASH, TIP_BOX } from '../wallet/shared/layer-names';

/** Somebody calls, is called, or pays. */
const BUSY_LAYERS = ['waiting-connection', 'incoming-connection', ADD_CASH, TIP_BOX, 'verify-form'];
const LOOK_MS = 1_000;

/**
 * Some web views take the storage away from an app in the background, and give it back only to a page that is loaded
 * anew. Calls and payments come first: until they are over, the app lives on what it remembers.
 */
@Service()
export class LostStorage {
  private readonly storage = inject(KeyValueStore);
  private readonly layers = inject(Layers);
  private readonly router = inject(Router);
  private readonly window = inject(AppWindow);

  begin(): void {
    void this.storage.lost.then(() => this.reload());
  }

  private reload(): void {
    if (this.canReload()) this.window.reload();
    else setTimeout(() => this.reload(), LOOK_MS);
  }

  private canReload(): boolean {
    // A browser that is offline would show its own error instead.
    return navigator.onLine && !BUSY_LAYERS.some(name => this.layers.isOpen(name))
      && !isConnectionPage(this.router.url);
  }
}

import { inject, Service } from '@angular/core';
import { Layers } from '../../core/panels/layers';

/** The settings, over whatever is open. */
@Service()
export class SettingsMenu {
  private readonly layers = inject(Layers);

  open(): Promise<void> {
    return this.layers.open('settings-menu', () => import('../settings-menu/settings-menu.component').then(m => m.SettingsMenuComponent), { kind: 'page' });
  }
}

import { inject, Service } from '@angular/core';
import { Layers } from '../../core/panels/layers';
import type { SettingsPanelName } from '../settings-panel/settings-panel.component';

const PANEL = 'settings-panel';

/** Opens one panel of the settings at a time. What was typed there goes with it. */
@Service()
export class SettingsPanels {
  private readonly layers = inject(Layers);

  /** Over when it is closed. */
  open(name: SettingsPanelName): Promise<void> {
    return this.layers.open(PANEL, () => import('../settings-panel/settings-panel.component').then(m => m.SettingsPanelComponent), { inputs: { name } });
  }

  close(): void {
    this.layers.close(PANEL);
  }
}

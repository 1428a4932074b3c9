import { inject, Service } from '@angular/core';
import { Layers } from '../../../core/panels/layers';
import type { SheetAction, SheetSubject } from './sheet-actions';

/** The sheets at the lower edge that any screen may need. */
@Service()
export class BottomSheet {
  private readonly layers = inject(Layers);

  /** What can be done about it. It answers the choice; carrying it out is up to whoever asked. */
  choose(about: SheetSubject): Promise<SheetAction | undefined> {
    return this.layers.open('bottom-action-container',
      () => import('./bottom-action-container.component').then(m => m.BottomActionContainerComponent), { inputs: { about } });
  }

  /** The own presence. */
  chooseStatus(): Promise<void> {
    return this.layers.open('status-panel', () => import('../status-panel/status-panel.component').then(m => m.StatusPanelComponent));
  }
}

import { inject, Service } from '@angular/core';
import { Layers } from '../../../core/layers';
import { BOTTOM_SHEET, type SheetPanel } from './sheet-panel';

/** The sheet of choices at the lower edge. What is chosen leaves as a topic. */
@Service()
export class BottomSheet {
  private readonly layers = inject(Layers);

  /** Ends when the sheet is closed. */
  open(panel: SheetPanel): Promise<void> {
    return this.layers.open(BOTTOM_SHEET,
      () => import('./bottom-action-container.component').then(m => m.BottomActionContainerComponent), { inputs: { panel } });
  }

  close(): void {
    this.layers.close(BOTTOM_SHEET);
  }
}

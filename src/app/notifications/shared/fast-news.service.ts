import { inject, Service } from '@angular/core';
import type { FastNews } from '@contract/replies';
import { Layers } from '../../core/panels/layers';

/** Shows one piece of news in full, over whatever is open. */
@Service()
export class FastNewsPanel {
  private readonly layers = inject(Layers);

  open(news: FastNews): Promise<void> {
    return this.layers.open('fast-message-panel',
      () => import('../fast-message-panel/fast-message-panel.component').then(m => m.FastMessagePanelComponent), { inputs: { news }, kind: 'page' });
  }
}

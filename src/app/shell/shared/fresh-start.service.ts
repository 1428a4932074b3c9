import { inject, Service } from '@angular/core';
import { Goodbyes } from '../../calls/shared/goodbyes.service';
import { EventBus } from '../../core/events/event-bus';
import { Layers } from '../../core/panels/layers';
import { AppWindow } from '../../platform/app-window';

/** After a connection the app starts anew, so that nothing of it is left. */
@Service()
export class FreshStart {
  private readonly goodbyes = inject(Goodbyes);
  private readonly window = inject(AppWindow);
  private readonly layers = inject(Layers);
  private readonly bus = inject(EventBus);

  begin(): void {
    const isSending = this.goodbyes.isPending();
    // What is on its way to the server would be lost, and without a network a browser would show its own error.
    if (navigator.onLine && !isSending) return this.window.restart();
    this.layers.closePages();
    this.bus.publish('app:open-page', 'StartTabsPage');
  }
}

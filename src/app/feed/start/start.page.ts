import { Component, inject } from '@angular/core';
import { EventBus } from '../../core/event-bus';
import { StartContentComponent } from '../start-content/start-content.component';

/** The start tab. */
@Component({
  selector: 'page-start',
  imports: [StartContentComponent],
  template: '<start-content />',
})
export class StartPage {
  private readonly bus = inject(EventBus);

  ionViewWillEnter(): void {
    this.bus.publish('app:change-menu', true);
    this.bus.publish('app:sync-notification');
  }
}

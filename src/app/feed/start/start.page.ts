import { Component, inject, viewChild } from '@angular/core';
import { NotificationCounter } from '../../notifications/shared/notification-counter.service';
import { injectLater } from '../../platform/inject-later';
import { StartContentComponent } from '../start-content/start-content.component';

/** The start tab. */
@Component({
  selector: 'page-start',
  imports: [StartContentComponent],
  template: '<start-content />',
  // It goes on under the tab bar, which slides away while one scrolls down.
  styles: `
    :host {
      --under-tabs: calc(52px + env(safe-area-inset-bottom));
      bottom: calc(-1 * var(--under-tabs));
    }
  `,
})
export class StartPage {
  private readonly counter = inject(NotificationCounter);
  private readonly content = viewChild.required(StartContentComponent);
  private readonly database = injectLater(() => import('../../core/database/app-database').then(m => m.AppDatabase));

  ionViewWillEnter(): void {
    this.counter.refresh();
    this.database().then(database => database.updateBlockedUsers()).catch(() => undefined);
  }

  ionViewDidEnter(): void {
    this.content().entered();
  }

  ionViewWillLeave(): void {
    this.content().left();
  }
}

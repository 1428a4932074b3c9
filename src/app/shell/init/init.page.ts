import { Component, inject } from '@angular/core';
import { IonContent, NavController } from '@ionic/angular';
import { AppStack } from '../../core/app-stack';
import { EventBus } from '../../core/event-bus';
import { KeyValueStore } from '../../core/key-value-store';

/** The first page of every start: decides where the user goes. */
@Component({
  selector: 'page-init',
  imports: [IonContent],
  template: '<ion-content />',
})
export class InitPage {
  private readonly storage = inject(KeyValueStore);
  private readonly history = inject(AppStack);
  private readonly navigation = inject(NavController);
  private readonly bus = inject(EventBus);

  constructor() {
    void this.start();
  }

  private async start(): Promise<void> {
    const page = await this.storage.get('token') ? 'start-tabs' : 'auth';
    await this.history.clearStack();
    await this.history.navPush(page);
    if (page === 'start-tabs') this.bus.publish('app:full-init', { permissions: false });
    await this.navigation.navigateRoot(page, { animated: false });
  }
}

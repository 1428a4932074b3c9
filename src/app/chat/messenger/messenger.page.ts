import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import type { UserRecord } from '@contract/records';
import { NavParamsService } from '../../core/pages/nav-params.service';
import { Pages } from '../../core/pages/pages';
import { Conversations } from '../shared/conversations.service';

/** Leads a page address to the conversation, which always lies over the tabs. */
@Component({
  selector: 'page-messenger',
  imports: [IonContent],
  template: '<ion-content />',
})
export class MessengerPage {
  private readonly params = inject(NavParamsService);
  private readonly conversations = inject(Conversations);
  private readonly pages = inject(Pages);

  async ionViewWillEnter(): Promise<void> {
    const { receiver, receiverObject } = await this.params.read('nav-params') as { receiver?: number; receiverObject?: UserRecord } | null ?? {};
    await this.pages.openTab();
    if (receiver) void this.conversations.open(receiverObject ?? Number(receiver));
  }
}

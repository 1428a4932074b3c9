import { Component, ElementRef, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { EventBus } from '../../core/event-bus';
import { type NavParams, NavParamsService } from '../../core/nav-params.service';

/** Leads a page address or a modal to the conversation, which always lies over the tabs. */
@Component({
  selector: 'page-messenger',
  imports: [IonContent],
  template: '<ion-content />',
})
export class MessengerPage {
  private readonly params = inject(NavParamsService);
  private readonly bus = inject(EventBus);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;

  async ionViewWillEnter(): Promise<void> {
    const modal = this.element.closest('ion-modal');
    const params = await this.params.read(modal ? 'nav-params-messenger' : 'nav-params') as NavParams['nav-params-messenger'] | null;
    if (modal) await modal.dismiss();
    else this.bus.publish('app:open-page', 'StartTabsPage');
    if (params?.receiver) this.bus.publish('app:chat', { receiverId: Number(params.receiver), receiverObject: params.receiverObject });
  }
}

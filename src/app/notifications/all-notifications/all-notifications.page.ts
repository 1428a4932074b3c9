import { Component, viewChild } from '@angular/core';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular';
import { UserNotificationHistoryComponent } from '../user-notification-history/user-notification-history.component';

/** The notifications tab. */
@Component({
  selector: 'page-all-notifications',
  imports: [UserNotificationHistoryComponent],
  template: '<user-notification-history />',
})
export class AllNotificationsPage implements ViewWillEnter, ViewWillLeave {
  private readonly content = viewChild.required(UserNotificationHistoryComponent);

  ionViewWillEnter(): void {
    void this.content().enter();
  }

  ionViewWillLeave(): void {
    this.content().leave();
  }
}

import { Component, viewChild } from '@angular/core';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular';
import { MyAccountContentComponent } from '../my-account-content/my-account-content.component';

/** The account tab of a client. */
@Component({
  selector: 'page-my-account',
  imports: [MyAccountContentComponent],
  template: '<my-account-content />',
})
export class MyAccountPage implements ViewWillEnter, ViewWillLeave {
  private readonly content = viewChild.required(MyAccountContentComponent);

  ionViewWillEnter(): void {
    this.content().refresh();
  }

  ionViewWillLeave(): void {
    this.content().closeEditGallery();
  }
}

/*
 * Hosts the map content as a tab and passes Ionic's enter and leave events on to it, since the
 * content is a plain child component.
 */
import { Component, inject, viewChild } from '@angular/core';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular';
import { UserProvider } from '../../core/users/user-provider';
import { MapContentComponent } from '../map-content/map-content.component';

/** The map tab. */
@Component({
  selector: 'page-maps',
  imports: [MapContentComponent],
  template: '<map-content />',
})
export class MapsPage implements ViewWillEnter, ViewWillLeave {
  private readonly user = inject(UserProvider);
  private readonly content = viewChild.required(MapContentComponent);

  ionViewWillEnter(): void {
    // Not awaited, and a failure is swallowed, so the map opens whether or not the activity was
    // saved.
    this.user.saveActivity({ action: 'enter_map' }).catch(() => undefined);
    this.content().enter();
  }

  ionViewWillLeave(): void {
    this.content().leave();
  }
}

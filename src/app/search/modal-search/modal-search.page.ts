import { Component, viewChild } from '@angular/core';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular';
import { SearchComponent } from '../search/search.component';

/** The search tab. */
@Component({
  selector: 'page-modal-search',
  imports: [SearchComponent],
  template: '<search></search>',
})
export class ModalSearchPage implements ViewWillEnter, ViewWillLeave {
  private readonly content = viewChild.required(SearchComponent);

  ionViewWillEnter(): void {
    this.content().enter();
  }

  ionViewWillLeave(): void {
    this.content().leave();
  }
}

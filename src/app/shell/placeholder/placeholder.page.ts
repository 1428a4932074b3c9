/*
 * Shows a fixed note with an icon and, below it, the name of the page that was asked for, which
 * comes from the data of the active route.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { constructOutline } from 'ionicons/icons';

/** Stands in for a page that nobody has built yet. */
@Component({
  selector: 'page-placeholder',
  imports: [IonContent, IonIcon, TranslatePipe],
  template: `
    <ion-content>
      <div class="note soft">
        <ion-icon [icon]="icon" aria-hidden="true" />
        <p>{{ 'ekranWBudowie' | translate }}</p>
        <small dir="ltr">{{ path }}</small>
      </div>
    </ion-content>
  `,
  styles: `
    .note {
      min-height: 100%;
      display: grid;
      place-content: center;
      justify-items: center;
      gap: 8px;
      padding: 24px;
      text-align: center;
    }
    ion-icon {
      font-size: 44px;
    }
    p {
      margin: 0;
    }
  `,
})
export class PlaceholderPage {
  /**
   * Read once from the snapshot when the page is created. The route must carry data.path, as the
   * cast checks nothing. For a tab this is the name of the page and not the address: the tab
   * "search" has 'modal-search' here.
   */
  protected readonly path = inject(ActivatedRoute).snapshot.data['path'] as string;
  protected readonly icon = constructOutline;
}

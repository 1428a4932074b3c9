import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { cloudDownloadOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';

const SHOWN_MS = 1_300;

/** Says for a moment that a recording is on its way to the phone. */
@Component({
  selector: 'page-modal-movie-download-start',
  imports: [IonIcon, TranslatePipe],
  template: `<ion-icon [icon]="icon" aria-hidden="true" /><p role="status">{{ 'rozpoczetoPobieranie' | translate }}</p>`,
  styles: `
    :host {
      padding: 32px 20px 26px;
      text-align: center;
    }
    ion-icon {
      color: var(--drovo-link);
      font-size: 52px;
    }
    p {
      margin: 10px 0 0;
      font-size: 17px;
    }
  `,
})
export class ModalMovieDownloadStartPage {
  protected readonly icon = cloudDownloadOutline;

  constructor() {
    const panel = inject(Panel);
    setTimeout(() => panel.close(), SHOWN_MS);
  }
}

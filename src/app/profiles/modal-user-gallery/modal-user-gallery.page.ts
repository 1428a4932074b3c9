import { Component, inject, input, resource, signal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { darkenStatusBar } from '../../core/panels/in-sight';
import { Panel } from '../../core/panels/panel';
import { ApiPhoto } from '../../core/requests/api-photo';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { PhotoSlidesComponent } from '../photo-slides/photo-slides.component';

/** A user's current photos under a heading. */
@Component({
  selector: 'page-modal-user-gallery',
  imports: [FailurePanelComponent, IonButton, IonSpinner, PhotoSlidesComponent, TranslatePipe],
  template: `
    <h1>{{ 'galeria' | translate }}</h1>
    <div class="slides">
      @if (photos.error()) {
        <app-failure-panel (retry)="photos.reload()" />
      } @else if (photos.hasValue()) {
        <photo-slides [photos]="photos.value()" [(index)]="index" />
      } @else {
        <ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" />
      }
    </div>
    <ion-button class="main-action" (click)="panel.close()">{{ 'zamknij' | translate }}</ion-button>
  `,
  styles: `
    :host {
      display: grid;
      grid-template: auto minmax(0, 1fr) auto / minmax(0, 1fr);
      gap: 16px;
      padding: calc(20px + var(--ion-safe-area-top)) 0 calc(20px + env(safe-area-inset-bottom));
      background: var(--drovo-media);
      color: var(--drovo-on-media);
    }
    h1 {
      margin: 0;
      font-size: 17px;
      text-align: center;
      text-transform: uppercase;
    }
    .slides {
      display: grid;
      grid-template: minmax(0, 1fr) / minmax(0, 1fr);
      place-items: center;
    }
    ion-button {
      margin-inline: 16px;
    }
  `,
})
export class ModalUserGalleryPage {
  protected readonly panel = inject(Panel);
  private readonly api = inject(ApiPhoto);
  readonly userId = input.required<number>();

  protected readonly index = signal(0);
  protected readonly photos = resource({
    params: () => this.userId(),
    loader: async ({ params: id }) => (await this.api.getProfilePhotosByUser(id)).photos,
  });

  constructor() {
    darkenStatusBar();
  }
}

import { Component, inject, resource, signal } from '@angular/core';
import { IonButton, IonSpinner, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { PhotoEntry } from '@contract/records';
import { EventBus } from '../../core/event-bus';
import { NavParamsService } from '../../core/nav-params.service';
import { ApiPhoto } from '../../core/requests/api-photo';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { PhotoSlidesComponent } from '../photo-slides/photo-slides.component';

/** A user's photos under a heading: those handed over when one of them was chosen, else the user's current ones. */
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
    <ion-button class="main-action" (click)="closeModal()">{{ 'zamknij' | translate }}</ion-button>
  `,
  styles: `
    :host {
      display: grid;
      grid-template: auto minmax(0, 1fr) auto / minmax(0, 1fr);
      gap: 16px;
      padding: calc(20px + env(safe-area-inset-top)) 0 calc(20px + env(safe-area-inset-bottom));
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
  private readonly modals = inject(ModalController);
  private readonly params = inject(NavParamsService);
  private readonly api = inject(ApiPhoto);
  private readonly bus = inject(EventBus);

  protected readonly index = signal(0);
  protected readonly photos = resource({ loader: () => this.find() });

  private async find(): Promise<PhotoEntry[]> {
    const { photos = [], selected, userId } = await this.params.read('nav-params-user-gallery') ?? {};
    if (selected || !userId) {
      this.index.set(Math.max(0, photos.findIndex(({ id }) => id === selected)));
      return photos;
    }
    return (await this.api.getProfilePhotosByUser(userId)).photos;
  }

  /** The own profile page rests its promo video while photos are shown. */
  ionViewWillLeave(): void {
    this.bus.publish('my-profile:play-video');
  }

  protected closeModal(): void {
    void this.modals.dismiss();
  }
}

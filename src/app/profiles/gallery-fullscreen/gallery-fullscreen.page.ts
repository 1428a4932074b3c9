import { Component, inject, signal } from '@angular/core';
import { IonIcon, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import type { PhotoEntry } from '@contract/records';
import { NavParamsService } from '../../core/nav-params.service';
import { PhotoSlidesComponent } from '../photo-slides/photo-slides.component';

/** A user's photos over the whole screen, from the tapped one on. */
@Component({
  selector: 'page-gallery-fullscreen',
  imports: [IonIcon, PhotoSlidesComponent, TranslatePipe],
  template: `
    <h1 hidden>{{ 'galeria' | translate }}</h1>
    @if (photos().length) {
      <photo-slides [photos]="photos()" [(index)]="index" />
    }
    <button type="button" [attr.aria-label]="'zamknij' | translate" (click)="closeView()">
      <ion-icon [icon]="closeIcon" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      background: var(--drovo-media);
      color: var(--drovo-on-media);
    }
    button {
      position: absolute;
      z-index: 1;
      inset-block-start: calc(8px + env(safe-area-inset-top));
      inset-inline-end: 8px;
      display: grid;
      place-items: center;
      width: 50px;
      height: 50px;
      padding: 0;
      border: 0;
      border-radius: 50%;
      background: rgb(0 0 0 / 35%);
      color: inherit;
      font-size: 30px;
    }
  `,
})
export class GalleryFullscreenPage {
  private readonly modals = inject(ModalController);
  private readonly params = inject(NavParamsService);

  protected readonly photos = signal<readonly PhotoEntry[]>([]);
  protected readonly index = signal(0);
  protected readonly closeIcon = closeOutline;

  constructor() {
    void this.read();
  }

  private async read(): Promise<void> {
    const { photos = [], selected } = await this.params.read('nav-params-user-gallery') ?? {};
    this.index.set(Math.max(0, photos.findIndex(({ id }) => id === selected)));
    this.photos.set(photos);
  }

  protected closeView(): void {
    void this.modals.dismiss();
  }
}

import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import type { PhotoEntry } from '@contract/records';
import { darkenStatusBar } from '../../core/panels/in-sight';
import { Panel } from '../../core/panels/panel';
import { PhotoSlidesComponent } from '../photo-slides/photo-slides.component';

/** A user's photos over the whole screen, from the tapped one on. */
@Component({
  selector: 'page-gallery-fullscreen',
  imports: [IonIcon, PhotoSlidesComponent, TranslatePipe],
  template: `
    <h1 hidden>{{ 'galeria' | translate }}</h1>
    <photo-slides [photos]="photos()" [(index)]="index" />
    <button type="button" class="media-disc" [attr.aria-label]="'zamknij' | translate" (click)="panel.close()">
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
      inset-block-start: calc(8px + var(--ion-safe-area-top));
      inset-inline-end: 8px;
    }
  `,
})
export class GalleryFullscreenPage {
  protected readonly panel = inject(Panel);
  readonly photos = input.required<readonly PhotoEntry[]>();
  /** The photo to begin with. */
  readonly selected = input<PhotoEntry['id']>();
  protected readonly index = linkedSignal(() => Math.max(0, this.photos().findIndex(({ id }) => id === this.selected())));
  protected readonly closeIcon = closeOutline;

  constructor() {
    darkenStatusBar();
  }
}

import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkCircleOutline, ellipseOutline, trashOutline } from 'ionicons/icons';
import type { OwnGalleryComponent } from './own-gallery.component';

/** For the header of a page whose gallery is being edited: mark all photos or none, and remove the marked ones. */
@Component({
  selector: 'gallery-tools',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" [attr.aria-label]="'zaznaczWszystkie' | translate" (click)="gallery().selectAllImages()">
      <ion-icon [icon]="allIcon" aria-hidden="true" />
    </button>
    <button type="button" [attr.aria-label]="'odznaczWszystkie' | translate" (click)="gallery().unSelectAllImages()">
      <ion-icon [icon]="noneIcon" aria-hidden="true" />
    </button>
    <button type="button" [attr.aria-label]="'usun' | translate" [disabled]="!gallery().selected().size" (click)="gallery().removePhotos()">
      <ion-icon [icon]="removeIcon" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      display: flex;
    }
    button {
      display: grid;
      place-items: center;
      width: var(--drovo-touch);
      height: var(--drovo-touch);
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font-size: 24px;
    }
    button:disabled {
      opacity: 0.3;
    }
  `,
})
export class GalleryToolsComponent {
  readonly gallery = input.required<OwnGalleryComponent>();
  protected readonly allIcon = checkmarkCircleOutline;
  protected readonly noneIcon = ellipseOutline;
  protected readonly removeIcon = trashOutline;
}

import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { logoInstagram } from 'ionicons/icons';
import { CircleProgressUploadComponent } from '../../../media/shared/circle-progress-upload/circle-progress-upload.component';
import { ProfileSharing } from '../profile-sharing.service';

/** How far the own promo video for Instagram is, on the tab bar. */
@Component({
  selector: 'bottom-info-container',
  imports: [CircleProgressUploadComponent, IonIcon, TranslatePipe],
  template: `
    @if (sharing.instagram(); as state) {
      <div role="status" animate.leave="gone">
        <ion-icon [icon]="icon" aria-hidden="true" />
        <span>{{ (state === 'rendering' ? 'przetwarzanieFilmu' : 'Downloading') | translate }}</span>
        <circle-progress-upload [smaller]="true" [indeterminate]="state === 'rendering'" [percentValue]="(sharing.instagramLoaded() ?? 0) * 100" />
      </div>
    }
  `,
  styles: `
    div {
      position: absolute;
      inset: auto 0 calc(52px + env(safe-area-inset-bottom));
      display: flex;
      align-items: center;
      gap: 12px;
      height: 52px;
      padding-inline: 16px;
      border-radius: 15px 15px 0 0;
      background: var(--drovo-surface);
      box-shadow: var(--drovo-shadow);
      transition: opacity 200ms;
    }
    .gone {
      opacity: 0;
    }
    ion-icon {
      font-size: 30px;
    }
    span {
      flex: 1;
    }
    circle-progress-upload {
      width: 50px;
      height: 50px;
    }
    circle-progress-upload ::ng-deep span {
      color: inherit;
    }
  `,
})
export class BottomInfoContainerComponent {
  protected readonly sharing = inject(ProfileSharing);
  protected readonly icon = logoInstagram;
}

import { Component, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { videocamOffOutline } from 'ionicons/icons';

/** Says in the camera's place what to do about it, and lets one try again. */
@Component({
  selector: 'camera-missing',
  imports: [IonIcon, TranslatePipe],
  template: `
    <ion-icon [icon]="icon" aria-hidden="true" />
    <p role="alert"><ng-content /></p>
    <button type="button" (click)="again.emit()">{{ 'odswiez' | translate }}</button>
  `,
  styles: `
    :host {
      position: relative;
      display: grid;
      justify-items: center;
      gap: 16px;
      max-width: 340px;
      padding: 24px;
      text-align: center;
      line-height: 1.45;
    }
    ion-icon {
      font-size: 48px;
      opacity: 0.7;
    }
    p {
      margin: 0;
    }
    button {
      min-height: 50px;
      padding: 0 20px;
      border-radius: var(--drovo-radius-pill);
      background: var(--drovo-media-control);
      font-weight: 600;
    }
  `,
})
export class CameraMissingComponent {
  readonly again = output();
  protected readonly icon = videocamOffOutline;
}

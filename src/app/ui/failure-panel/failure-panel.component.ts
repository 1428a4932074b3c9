/*
 * Shows an icon, a translated message and a button, and reports a tap on the button through
 * `retry`. It loads nothing itself: the parent tries again and takes the panel away when that
 * succeeds.
 */
import { Component, input, output } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { cloudOfflineOutline } from 'ionicons/icons';

/** In place of content that could not be loaded: says so and offers to try again. */
@Component({
  selector: 'app-failure-panel',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <ion-icon [icon]="icon" aria-hidden="true" />
    <p role="alert">{{ text() | translate }}</p>
    <ion-button class="quiet" (click)="retry.emit()">{{ 'odswiez' | translate }}</ion-button>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 12px;
      padding: 40px 24px;
      text-align: center;
      color: var(--drovo-text-soft);
    }
    ion-icon {
      font-size: 44px;
    }
    p {
      margin: 0;
    }
    /* Also where the panel lets taps through to what lies behind. */
    ion-button {
      pointer-events: auto;
    }
  `,
})
export class FailurePanelComponent {
  /**
   * A key of the dictionary, not a finished text, since the template translates it. The default
   * serves parents that have nothing more exact to say.
   */
  readonly text = input('bladWykonywaniaZapytania');
  readonly retry = output();
  protected readonly icon = cloudOfflineOutline;
}

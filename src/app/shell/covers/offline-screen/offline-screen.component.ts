import { Component, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';

/** The app started, and the backend could not be reached. */
@Component({
  selector: 'offline-screen',
  imports: [IonButton, TranslatePipe],
  template: `
    <h1>{{ 'missingNetwork' | translate }}</h1>
    <p>{{ 'bladWykonywaniaZapytania' | translate }}</p>
    <ion-button class="main-action" (click)="refresh.emit()">{{ 'odswiez' | translate }}</ion-button>
  `,
  host: { class: 'dark-cover', role: 'alert' },
})
export class OfflineScreenComponent {
  readonly refresh = output();
}

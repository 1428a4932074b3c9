import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';

/** Stands in for the creator of a Drovante profile. */
@Component({
  selector: 'drovo-creator',
  imports: [IonButton, TranslatePipe],
  template: `
    <h1>{{ 'ekranWBudowie' | translate }}</h1>
    <ion-button class="quiet" (click)="panel.close()">{{ 'zamknij' | translate }}</ion-button>
  `,
  host: { class: 'dark-cover', role: 'dialog' },
})
export class DrovoCreatorComponent {
  protected readonly panel = inject(Panel);
}

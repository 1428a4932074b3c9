import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { EventBus } from '../../core/event-bus';
import type { CloseTopic } from '../../core/overlays';

/** Stands in for a panel that nobody has built yet. */
@Component({
  selector: 'placeholder-panel',
  imports: [IonButton, TranslatePipe],
  template: `
    <h1>{{ 'ekranWBudowie' | translate }}</h1>
    <p dir="ltr">{{ topic() }}</p>
    <ion-button class="quiet" (click)="close()">{{ 'zamknij' | translate }}</ion-button>
  `,
  host: { class: 'dark-cover', role: 'dialog' },
})
export class PlaceholderPanelComponent {
  private readonly bus = inject(EventBus);
  readonly topic = input.required<string>();
  readonly closeTopic = input.required<CloseTopic>();

  protected close(): void {
    this.bus.publish(this.closeTopic());
  }
}

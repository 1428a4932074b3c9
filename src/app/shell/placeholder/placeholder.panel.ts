/*
 * Covers the screen with a short note and a button, and does not remove itself: the button only
 * publishes an event, and whoever opened the panel or listens for that topic has to take it away.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { EventBus } from '../../core/event-bus';

/** Stands in for the creator of a Drovante profile. */
@Component({
  selector: 'placeholder-panel',
  imports: [IonButton, TranslatePipe],
  template: `
    <h1>{{ 'ekranWBudowie' | translate }}</h1>
    <ion-button class="quiet" (click)="close()">{{ 'zamknij' | translate }}</ion-button>
  `,
  host: { class: 'dark-cover', role: 'dialog' },
})
export class PlaceholderPanelComponent {
  private readonly bus = inject(EventBus);

  protected close(): void {
    // Sent without a payload, so a listener learns that something is to close, but not which panel
    // asked.
    this.bus.publish('bottomContent:close');
  }
}

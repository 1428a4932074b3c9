import { Component, input } from '@angular/core';
import { IonIcon, IonRippleEffect } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { videocamOutline } from 'ionicons/icons';

/** A video connection and its price. On a <button> it begins one. */
@Component({
  selector: '[connectionButton]',
  imports: [IonIcon, IonRippleEffect, TranslatePipe],
  template: `
    <span>{{ 'videoConnection' | translate }}</span>
    <!-- Rows of other screens may know no price yet. -->
    @if (price() != null) {
      <span dir="ltr">{{ '$' }}{{ price()!.toFixed(2) }}/min</span>
    }
    <ion-icon [icon]="icon" aria-hidden="true" />
    <ion-ripple-effect />
  `,
  styleUrl: './connection-button.component.css',
  host: { '[class]': 'connectionButton()' },
})
export class ConnectionButtonComponent {
  readonly connectionButton = input.required<'ready' | 'unavailable'>();
  /** Dollars a minute. */
  readonly price = input<number>();
  protected readonly icon = videocamOutline;
}

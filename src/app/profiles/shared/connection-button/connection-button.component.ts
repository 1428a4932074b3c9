import { Component, input } from '@angular/core';
import { IonIcon, IonRippleEffect } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { peopleOutline, videocamOutline } from 'ionicons/icons';

/** A video connection, or one in person, and its price. On a <button> it begins one. */
@Component({
  selector: '[connectionButton]',
  imports: [IonIcon, IonRippleEffect, TranslatePipe],
  template: `
    <span>{{ inPerson() ? 'Drovo in Person' : ('videoConnection' | translate) }}</span>
    <!-- Rows of other screens may know no price yet. -->
    @if (price() != null) {
      <span dir="ltr">{{ '$' }}{{ price()!.toFixed(2) }}/min</span>
    }
    <ion-icon [icon]="inPerson() ? icons.peopleOutline : icons.videocamOutline" aria-hidden="true" />
    <ion-ripple-effect />
  `,
  styleUrl: './connection-button.component.css',
  host: { '[class]': 'connectionButton()', '[class.in-person]': 'inPerson()' },
})
export class ConnectionButtonComponent {
  readonly connectionButton = input.required<'ready' | 'unavailable'>();
  /** Dollars a minute. */
  readonly price = input<number>();
  readonly inPerson = input(false);
  protected readonly icons = { peopleOutline, videocamOutline };
}

import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfigSwitchesComponent, type SwitchRow } from '../config-switches/config-switches.component';

/** Of which news a push arrives. */
@Component({
  selector: 'notification-switches',
  imports: [ConfigSwitchesComponent, TranslatePipe],
  template: `
    <p class="soft">{{ 'powiadamiajMnieO' | translate }}</p>
    <config-switches [rows]="rows" />
  `,
  styles: 'p { margin: 0 0 8px }',
})
export class NotificationSwitchesComponent {
  protected readonly rows: SwitchRow[] = [
    { field: 'push_favourite_added', text: 'PowiadomienieDodanoDoUlubionych' },
    { field: 'push_cash_transfer', text: 'przelewSrodkow' },
    { field: 'push_new_promo_story', text: 'PowiadomienieZmienionoPromoVideo' },
    { field: 'push_status_online', text: 'PowiadomienieZmienionoStatus' },
    { field: 'push_new_map_position', text: 'aktualnaPozycjaNaMapie' },
    { field: 'push_reaction', text: 'Reactions' },
  ];
}

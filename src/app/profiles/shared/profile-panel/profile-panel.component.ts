import { DecimalPipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { languageOutline, locationOutline } from 'ionicons/icons';
import type { UserRecord } from '@contract/records';
import { Overlays } from '../../../core/panels/overlays';
import { NativeBridge } from '../../../platform/native-bridge';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';

/**
 * Who somebody is, on a card over the lower edge of their cover. Its page adds what can be done: `[beside]` the picture,
 * the `[presence]`, and whatever follows.
 */
@Component({
  selector: 'profile-panel',
  imports: [AvatarComponent, DecimalPipe, IonIcon, TranslatePipe],
  templateUrl: './profile-panel.component.html',
  styleUrl: './profile-panel.component.css',
  host: { '[class.showcase]': 'showcase()' },
})
export class ProfilePanelComponent {
  private readonly native = inject(NativeBridge);
  private readonly overlays = inject(Overlays);
  readonly user = input.required<Partial<UserRecord> & Pick<UserRecord, 'nick'>>();
  /** There is a cover above, and more to tell than a name. */
  readonly showcase = input(true);

  protected readonly place = computed(() => this.user().location || this.user().location_short);
  protected readonly languages = computed(() => this.user().languages?.map(({ title }) => title).join(' | ') || ' - ');
  /** Of six places. */
  protected readonly stars = computed(() => {
    const { rating_value = 0, rating_counter } = this.user();
    return rating_counter ? `${rating_value / 6 * 100}%` : '0%';
  });
  protected readonly icons = { languageOutline, locationOutline };

  protected openLogoProfile(): void {
    const { path } = this.user();
    if (path) this.native.send('open_photo', path);
  }

  protected async showFullLocationName(event: Event): Promise<void> {
    const name = (event.currentTarget as HTMLElement).querySelector('.place')!;
    if (name.scrollWidth <= name.clientWidth) return;
    await this.overlays.popover(
      () => import('../../../ui/location-display/location-display.component').then(m => m.LocationDisplayComponent),
      { inputs: { locationName: this.place() }, event });
  }
}

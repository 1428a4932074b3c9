/*
 * Loads the push settings of one followed user and saves each switch as soon as it is moved. The
 * loaded reply feeds a writable copy, which the switches show; a change goes into that copy first
 * and then to the backend, and is taken back if the request fails. While a save runs all switches
 * are disabled, so two saves don't overlap.
 */
import { Component, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { IonSpinner, IonToggle } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import type { FollowPushSettings } from '@contract/replies';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { Toasts } from '../../ui/toasts';
import { ApiFavourites } from '../shared/api-favourites';

/** For which news of a followed user a push arrives. */
@Component({
  selector: 'push-settings-panel',
  imports: [FailurePanelComponent, IonSpinner, IonToggle, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'powiadomienia' | translate">
      <p class="soft" dir="auto">{{ user().nick }}</p>
      @if (settings(); as now) {
        @for (row of rows; track row.field) {
          <ion-toggle class="list-row" justify="space-between" [checked]="now[row.field]" [disabled]="saving()"
            (ionChange)="changePushConfiguration(row.field, $event.detail.checked)">{{ row.text | translate }}</ion-toggle>
        }
      } @else if (loaded.error()) {
        <app-failure-panel (retry)="loaded.reload()" />
      } @else {
        <ion-spinner [attr.aria-label]="'trwaLadowanie' | translate" />
      }
    </app-sheet>
  `,
  styles: `
    p {
      margin: 0 0 8px;
      font-size: 14px;
    }
    ion-spinner {
      display: block;
      margin: 40px auto;
    }
  `,
})
export class PushSettingsPanelComponent {
  private readonly favourites = inject(ApiFavourites);
  private readonly toasts = inject(Toasts);
  readonly user = input.required<UserRecord>();

  protected readonly rows: { field: keyof FollowPushSettings; text: string }[] = [
    { field: 'push_new_promo_story', text: 'PowiadomienieZmienionoPromoVideo' },
    { field: 'push_status_online', text: 'PowiadomienieZmienionoStatus' },
    { field: 'push_new_map_position', text: 'aktualnaPozycjaNaMapie' },
  ];
  /**
   * Keyed by the id: another record of the same user loads nothing, a different id loads anew.
   */
  protected readonly loaded = resource({
    params: () => this.user().id,
    loader: ({ params: id }) => this.favourites.getPushConfiguration(id),
  });
  /**
   * Null both while loading and after a failure; the template tells the two apart by
   * loaded.error(). hasValue() is asked first because reading value() of a failed resource throws.
   */
  protected readonly settings = linkedSignal<FollowPushSettings | null>(() => this.loaded.hasValue() ? this.loaded.value() : null);
  protected readonly saving = signal(false);

  /** A switch that the backend refuses goes back. */
  protected async changePushConfiguration(field: keyof FollowPushSettings, on: boolean): Promise<void> {
    const before = this.settings();
    // Nothing is sent before the settings are there, or when the event reports the value already
    // held, for example after a switch was set back by code.
    if (!before || before[field] === on) return;
    // All three fields go out with each change, and the computed key comes last so that it
    // overrides its copy. With only push_status_online on, switching on push_new_promo_story sends
    // true, true, false. Naming the fields keeps anything else in the reply out of the request.
    const settings: FollowPushSettings = {
      push_new_promo_story: before.push_new_promo_story,
      push_status_online: before.push_status_online,
      push_new_map_position: before.push_new_map_position,
      [field]: on,
    };
    this.settings.set(settings);
    this.saving.set(true);
    try {
      await this.favourites.updatePushConfiguration(this.user().id, settings);
    } catch (error) {
      // Restored before the toast is awaited, so the switch goes back at once; the switches stay
      // disabled until that wait is over.
      this.settings.set(before);
      await this.toasts.failure(error);
    } finally {
      this.saving.set(false);
    }
  }
}

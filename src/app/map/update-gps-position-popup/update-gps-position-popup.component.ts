import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { add, type Duration, format } from 'date-fns';
import { addOutline, refreshOutline, scanOutline } from 'ionicons/icons';
import { Overlays } from '../../core/panels/overlays';
import { Panel } from '../../core/panels/panel';
import { Form } from '../../ui/form';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { PresenceWindow } from '../own-window/presence-window.service';
import type { Wheel } from '../wheel-picker/wheel-picker.page';

/** Time to read what has been saved. */
const READ_MS = 5_000;
/** On lower screens the text is cut, and opens with a tap. */
const LOW = '(height <= 650px)';

/** For how long a Drovante shows where they are: chosen, saved, or ended at once. */
@Component({
  selector: 'update-gps-position-popup',
  imports: [IonButton, IonIcon, SheetComponent, TranslatePipe],
  templateUrl: './update-gps-position-popup.component.html',
  styleUrl: './update-gps-position-popup.component.css',
})
export class UpdateGpsPositionPopupComponent {
  private readonly overlays = inject(Overlays);
  private readonly panel = inject(Panel);
  private readonly window = inject(PresenceWindow);
  private reading = 0;
  /** Counted from the moment of the choice. */
  private readonly chosen = signal<{ end: Date; inDays: boolean } | null>(null);

  protected readonly form = new Form();
  protected readonly gpsUpdateState = computed(() => this.chosen() ? 'before-save' : this.window.until() ? 'update' : 'empty');
  protected readonly end = computed(() => {
    const end = this.chosen()?.end ?? this.window.until();
    return end && format(end, 'dd.MM.yyyy HH:mm');
  });
  protected readonly today = format(new Date(), 'dd.MM.yyyy');
  protected readonly myLocationTitle = this.window.myLocationTitle;
  protected readonly texts = computed(() => this.gpsUpdateState() === 'update' ? ['gpsMapUpdate1', 'gpsMapUpdate2'] as const : ['gpsMapInfoEmpty'] as const);
  protected readonly isLow = matchMedia(LOW).matches;
  protected readonly icons = { addOutline, refreshOutline, scanOutline };

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.reading));
  }

  protected async openDateSelector(): Promise<void> {
    const [days] = await this.turnWheels('bedeTuDo', [{ name: 'dni', values: [1, 2, 3, 4, 5, 6, 7] }]);
    this.choose({ days }, true);
  }

  protected async openTimeSelector(): Promise<void> {
    const [hours, minutes] = await this.turnWheels('bedeTuPrzez', [
      { name: 'godziny', values: Array.from({ length: 13 }, (_, hour) => hour) },
      { name: 'minuty', values: [0, 15, 30, 45] },
    ]);
    this.choose({ hours, minutes }, false);
  }

  protected openSelector(): Promise<void> {
    return this.chosen()?.inDays === false ? this.openTimeSelector() : this.openDateSelector();
  }

  private async turnWheels(title: string, wheels: Wheel[]): Promise<number[]> {
    clearTimeout(this.reading);
    return await this.overlays.modal<number[]>(() => import('../wheel-picker/wheel-picker.page').then(m => m.WheelPickerPage),
      { inputs: { title, wheels }, cssClass: 'web-center' }) ?? [];
  }

  private choose(time: Duration, inDays: boolean): void {
    if (Object.values(time).some(Boolean)) this.chosen.set({ end: add(new Date(), time), inDays });
  }

  protected cancelGpsConfiguration(): void {
    this.chosen.set(null);
  }

  protected refreshMyPosition(): Promise<void> {
    return this.form.submit(async () => void await this.window.locate());
  }

  protected updateGpsConfiguration(): Promise<void> {
    return this.form.submit(async () => {
      await this.window.open(this.chosen()!.end);
      this.chosen.set(null);
      this.reading = window.setTimeout(() => this.panel.close(), READ_MS);
    });
  }

  protected removeGpsConfiguration(): Promise<void> {
    return this.form.submit(async () => {
      await this.window.close();
      this.panel.close();
    });
  }

  protected async showLongGpsText(event: Event): Promise<void> {
    const [myLocation1, myLocation2] = this.texts();
    await this.overlays.popover(() => import('../../ui/location-display/location-display.component').then(m => m.LocationDisplayComponent),
      { event, cssClass: 'location-display-full-container', inputs: { myLocation: this.myLocationTitle(), myLocation1, myLocation2 } });
  }
}

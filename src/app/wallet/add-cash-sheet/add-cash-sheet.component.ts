import { Component, computed, DestroyRef, effect, inject, signal, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { BackButtonOptions } from '../../core/back-button-options';
import { EventBus } from '../../core/event-bus';
import { Layers } from '../../core/layers';
import { DoAddCashComponent } from '../shared/do-add-cash/do-add-cash.component';
import { ADD_CASH } from '../shared/layer-names';

/** As long as the slide in the style sheet. */
const SLIDE_MS = 300;

/** Credit can be added over whatever is open. */
@Component({
  selector: 'add-cash-sheet',
  imports: [DoAddCashComponent, IonIcon, TranslatePipe],
  templateUrl: './add-cash-sheet.component.html',
  styleUrl: './add-cash-sheet.component.css',
  host: { '[class.closing]': 'closing()' },
})
export class AddCashSheetComponent {
  private readonly layers = inject(Layers);
  private readonly panel = viewChild.required(DoAddCashComponent);
  protected readonly paying = computed(() => this.panel().step() === 'paying');
  protected readonly closing = signal(false);
  protected readonly closeIcon = closeOutline;

  constructor() {
    const bus = inject(EventBus);
    const backButton = inject(BackButtonOptions);
    const destroyed = inject(DestroyRef);
    destroyed.onDestroy(bus.subscribe('app:close-add-cash', () => this.close()));
    // An earlier payment may arrive during the next one, which must not be cut off.
    destroyed.onDestroy(bus.subscribe('app:wallet:update', () => this.panel().step() === 'choosing' && this.slideOut()));
    effect(onCleanup => {
      if (!this.paying()) return;
      backButton.opened('preventBack');
      onCleanup(() => backButton.closed('preventBack'));
    });
  }

  /** Not while money is on its way. */
  protected close(): void {
    if (!this.paying()) this.slideOut();
  }

  protected slideOut(): void {
    if (this.closing()) return;
    this.closing.set(true);
    setTimeout(() => this.layers.close(ADD_CASH), SLIDE_MS);
  }
}

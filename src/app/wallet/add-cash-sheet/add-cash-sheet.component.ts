import { Component, DestroyRef, inject, signal } from '@angular/core';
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
  private readonly backButton = inject(BackButtonOptions);
  protected readonly closing = signal(false);
  protected readonly paying = signal(false);
  protected readonly closeIcon = closeOutline;

  constructor() {
    const bus = inject(EventBus);
    const destroyed = inject(DestroyRef);
    destroyed.onDestroy(bus.subscribe('app:close-add-cash', () => this.close()));
    // Money that comes in while the next payment runs must not cut that one off.
    destroyed.onDestroy(bus.subscribe('app:wallet:update', () => this.slideOut()));
    destroyed.onDestroy(() => this.setPaying(false));
  }

  /** Not while money is on its way. */
  protected close(): void {
    if (!this.paying()) this.slideOut();
  }

  protected setPaying(paying: boolean): void {
    if (paying === this.paying()) return;
    this.paying.set(paying);
    void (paying ? this.backButton.opened('preventBack') : this.backButton.closed('preventBack'));
  }

  private slideOut(): void {
    if (this.closing()) return;
    this.closing.set(true);
    setTimeout(() => this.layers.close(ADD_CASH), SLIDE_MS);
  }
}

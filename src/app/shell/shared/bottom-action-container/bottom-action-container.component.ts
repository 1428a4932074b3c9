import { Component, computed, DestroyRef, inject, input, linkedSignal, signal } from '@angular/core';
import { EventBus } from '../../../core/event-bus';
import { Layers } from '../../../core/layers';
import { TranslatePipe } from '@ngx-translate/core';
import { FastMessagePanelComponent } from './fast-message-panel/fast-message-panel.component';
import { PushSettingsPanelComponent } from './push-settings-panel/push-settings-panel.component';
import { SheetActionsComponent } from './sheet-actions/sheet-actions.component';
import { BOTTOM_SHEET, type SheetPanel } from './sheet-panel';
import { StatusPanelComponent } from './status-panel/status-panel.component';
import { WalletPanelComponent } from './wallet-panel/wallet-panel.component';

/** As long as the slide in the style sheet. */
const SLIDE_MS = 200;

/** What a screen reader calls the sheet; the others hold what can be done. */
const NAMES: { [K in SheetPanel['kind']]?: string } = { 'fast-message': 'DrovoNews', 'status': 'statusJakoDrovant', 'wallet': 'portfel' };

@Component({
  selector: 'bottom-action-container',
  imports: [FastMessagePanelComponent, PushSettingsPanelComponent, SheetActionsComponent, StatusPanelComponent, TranslatePipe, WalletPanelComponent],
  templateUrl: './bottom-action-container.component.html',
  styleUrl: './bottom-action-container.component.css',
  host: { '[class.closing]': 'closing()', '[class.full-page]': "panel().kind === 'fast-message'" },
})
export class BottomActionContainerComponent {
  private readonly layers = inject(Layers);
  readonly panel = input.required<SheetPanel>();
  protected readonly name = computed(() => NAMES[this.panel().kind] ?? 'opcje');
  protected readonly closing = signal(false);
  /** The push settings of a followed user, in place of what can be done with them. */
  protected readonly pushSettings = linkedSignal({ source: this.panel, computation: () => false });
  protected readonly fullscreenVideo = signal(false);

  constructor() {
    inject(DestroyRef).onDestroy(inject(EventBus).takeOver('bottom:close-fast-message', () => this.goBack()));
  }

  /** Slides out and is gone then. */
  protected closeElement(): void {
    if (this.closing()) return;
    this.closing.set(true);
    setTimeout(() => this.layers.close(BOTTOM_SHEET), SLIDE_MS);
  }

  private goBack(): void {
    if (this.fullscreenVideo()) this.fullscreenVideo.set(false);
    else if (this.pushSettings()) this.pushSettings.set(false);
    else this.closeElement();
  }
}

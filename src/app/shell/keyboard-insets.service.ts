import { DOCUMENT, inject, Service } from '@angular/core';
import { Platform } from '@ionic/angular';
import { KeyValueStore } from '../core/storage/key-value-store';
import { Device } from '../platform/device';
import { Keyboard } from '../platform/keyboard';
import { NativeBridge } from '../platform/native-bridge';

interface Phone {
  ios: boolean;
  /** Null when the phone doesn't say. */
  statusBar: number | null;
  model?: string;
}

/** How far the page is lifted for a keyboard of this height, in CSS pixels. */
export function keyboardInset(height: number, { ios, statusBar, model }: Phone): number {
  if (ios) return height;
  // Android measures from below a status bar that isn't of the usual height.
  const bar = statusBar && statusBar !== 24 ? statusBar : 0;
  // This phone leaves its navigation bar out.
  return height + bar + (model === 'POCOPHONE F1' ? 54 : 0);
}

/** Lifts the page above the on-screen keyboard, unless "keyboard_over" is stored as true. */
@Service()
export class KeyboardInsets {
  private readonly keyboard = inject(Keyboard);
  private readonly native = inject(NativeBridge);
  private readonly device = inject(Device);
  private readonly storage = inject(KeyValueStore);
  private readonly document = inject(DOCUMENT);
  private readonly phone: Phone = { ios: inject(Platform).is('ios'), statusBar: null };

  begin(): void {
    this.keyboard.onShow(height => void this.lift(height));
    this.keyboard.onHide(() => this.lower());
    void this.device.info().then(info => this.phone.model = info?.model);
    void this.native.statusBarHeight().then(height => {
      this.phone.statusBar = height;
      if (height) this.setMeasure('--ion-safe-area-top', `max(env(safe-area-inset-top), ${height}px)`);
    });
  }

  private async lift(height: number): Promise<void> {
    if (await this.storage.get('keyboard_over')) return;
    this.setMeasure('--keyboard-height', `${keyboardInset(height, this.phone)}px`);
    requestAnimationFrame(() => this.document.activeElement?.scrollIntoView({ block: 'nearest', behavior: 'smooth' }));
  }

  /** Also under an overlay that was opened while the keyboard was up: nothing else would lower the page again. */
  private lower(): void {
    this.setMeasure('--keyboard-height', '0px');
  }

  private setMeasure(name: string, value: string): void {
    this.document.documentElement.style.setProperty(name, value);
  }
}

import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { StatusBar as NativeStatusBar, Style } from '@capacitor/status-bar';

/** The phone's status bar above the app; a browser has none. */
@Service()
export class StatusBar {
  /** Light text, for a dark page. */
  light(): void {
    this.set(Style.Dark);
  }

  dark(): void {
    this.set(Style.Light);
  }

  private set(style: Style): void {
    if (Capacitor.isNativePlatform()) NativeStatusBar.setStyle({ style }).catch(() => undefined);
  }
}

import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { StatusBar as NativeStatusBar, Style } from '@capacitor/status-bar';
import type { End } from './listeners';

/** The phone's status bar above the app; a browser has none. Its text is dark, unless something dark lies behind it. */
@Service()
export class StatusBar {
  private readonly behind = new Set<object>();

  constructor() {
    this.draw();
  }

  /** Something dark lies behind it until this ends. */
  darken(): End {
    const dark = {};
    this.behind.add(dark);
    this.draw();
    return () => {
      this.behind.delete(dark);
      this.draw();
    };
  }

  private draw(): void {
    if (Capacitor.isNativePlatform()) NativeStatusBar.setStyle({ style: this.behind.size ? Style.Dark : Style.Light }).catch(() => undefined);
  }
}

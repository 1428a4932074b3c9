import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Keyboard as NativeKeyboard } from '@capacitor/keyboard';
import { type End, Listeners } from './listeners';

/** Less than this is a browser's tool bar, not a keyboard. */
const MIN_HEIGHT = 120;

/** The on-screen keyboard. */
@Service()
export class Keyboard {
  private readonly listeners = new Listeners<{ show: number; hide: void }>();
  private shown = false;

  constructor() {
    if (Capacitor.isNativePlatform()) {
      // The plugin sends these on the window, also before anybody asks for it.
      window.addEventListener('keyboardWillShow', event => this.change((event as Event & { keyboardHeight: number }).keyboardHeight));
      window.addEventListener('keyboardWillHide', () => this.change(0));
    } else {
      // A phone's browser keeps the page's height and lets the keyboard cover its lower part.
      const view = window.visualViewport;
      view?.addEventListener('resize', () => this.change(view.scale === 1 ? window.innerHeight - view.height : 0));
    }
  }

  /** `handler` gets the keyboard's height in CSS pixels. */
  onShow(handler: (height: number) => void): End {
    return this.listeners.add('show', handler);
  }

  onHide(handler: () => void): End {
    return this.listeners.add('hide', handler);
  }

  hide(): void {
    (document.activeElement as HTMLElement | null)?.blur();
    if (Capacitor.isNativePlatform()) NativeKeyboard.hide().catch(() => undefined);
  }

  private change(height: number): void {
    if (height >= MIN_HEIGHT) this.listeners.deliver('show', height);
    else if (this.shown) this.listeners.deliver('hide', undefined);
    this.shown = height >= MIN_HEIGHT;
  }
}

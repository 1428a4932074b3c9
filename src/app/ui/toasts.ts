import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { afterStart } from '../core/panels/after-start';
import { injectLater } from '../platform/inject-later';

/** How long a toast stays: notes, successes and settings, messages of the server. */
export const TOAST_MS = { note: 2_000, success: 3_000, server: 4_000 };

/**
 * At the foot of a page, unless something marked with `data-toasts-top` is open: where one writes, pays and reads the newest
 * at the foot, toasts come from above.
 */
export const toastPosition = (): 'top' | 'bottom' =>
  [...document.querySelectorAll<HTMLElement>('[data-toasts-top]')].some(element => element.offsetHeight) ? 'top' : 'bottom';

/** Says where `Downloads` has kept a file. */
export const savedIn = (folder: string, translate: TranslateService): string =>
  folder ? `${translate.instant('plikZapisanyWFolderze')} ${folder}` : 'plikZostalPobranyDoGalerii';

/** Short messages; a new one replaces the one that is up. */
@Service()
export class Toasts {
  private readonly controller = injectLater(() => import('@ionic/angular/toast-controller').then(m => m.ToastController), { prefetch: afterStart });
  private readonly translate = inject(TranslateService);
  private current: HTMLIonToastElement | null = null;

  /** A dictionary key, or a text that is ready to show. */
  async show(text: string, duration = TOAST_MS.note): Promise<void> {
    const toast = await (await this.controller()).create({
      message: this.translate.instant(text),
      duration,
      position: toastPosition(),
      cssClass: 'drovo-toast',
    });
    const previous = this.current;
    this.current = toast;
    await previous?.dismiss();
    await toast.present();
  }

  /** Stays until `button` is pressed, a word that reads the same in every language, and is over then. */
  async keep(text: string, button: string): Promise<void> {
    const toast = await (await this.controller()).create({
      message: this.translate.instant(text),
      position: toastPosition(),
      cssClass: 'drovo-toast',
      buttons: [{ text: button, role: 'cancel' }],
    });
    await toast.present();
    await toast.onDidDismiss();
  }

  /**
   * What went wrong: the server's own words when it refused and said why, else the general text.
   * An empty message never makes an empty toast.
   */
  failure(error: unknown, otherwise = 'bladWykonywaniaZapytania'): Promise<void> {
    const { message } = (error as { reply?: { message?: string } } | null)?.reply ?? {};
    return message ? this.show(message, TOAST_MS.server) : this.show(otherwise);
  }
}

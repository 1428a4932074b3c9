import { inject, injectAsync, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { afterStart } from '../core/after-start';

/** How long a toast stays: notes, successes and settings, messages of the server. */
export const TOAST_MS = { note: 2_000, success: 3_000, server: 4_000 };

/**
 * What a toast stands above, so that it goes on taking taps: the field or button of a page that marks it with
 * `data-toasts-above`, else the tab bar, unless that is hidden or has slid away.
 */
export function toastAnchor(): HTMLElement | undefined {
  const marked = [...document.querySelectorAll<HTMLElement>('[data-toasts-above]')].findLast(element => element.offsetHeight);
  if (marked) return marked;
  const bar = document.querySelector('ion-tab-bar');
  const { top, height } = bar?.getBoundingClientRect() ?? new DOMRect();
  return bar && height && top + height <= innerHeight ? bar : undefined;
}

/** Short messages at the bottom; a new one replaces the one that is up. */
@Service()
export class Toasts {
  private readonly controller = injectAsync(() => import('@ionic/angular/toast-controller').then(m => m.ToastController), { prefetch: afterStart });
  private readonly translate = inject(TranslateService);
  private current: HTMLIonToastElement | null = null;

  /** A dictionary key, or a text that is ready to show. */
  async show(text: string, duration = TOAST_MS.note): Promise<void> {
    const toast = await (await this.controller()).create({
      message: this.translate.instant(text),
      duration,
      position: 'bottom',
      positionAnchor: toastAnchor(),
      cssClass: 'drovo-toast',
    });
    const previous = this.current;
    this.current = toast;
    await previous?.dismiss();
    await toast.present();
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

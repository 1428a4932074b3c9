import { effect, inject, Injector, Service } from '@angular/core';
import { ToastController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { Layers } from '../../core/panels/layers';
import { Opened } from '../../core/panels/opened';
import { type End, Subscriptions } from '../../platform/listeners';
import { Network } from '../../platform/network';
import { toastPosition } from '../../ui/toasts';
import { NATIVE_CALL } from '../covers/cover-names';
import { OwnPresence } from '../shared/own-presence.service';
import { Activity } from './activity';

/** A network that is back within this time was never missed. */
const PATIENCE_MS = 3_000;

/** Says so when the network is away, and takes up the live connection again when it returns. */
@Service()
export class NetworkWatch implements RoomHandlers {
  private readonly network = inject(Network);
  private readonly toasts = inject(ToastController);
  private readonly translate = inject(TranslateService);
  private readonly layers = inject(Layers);
  private readonly opened = inject(Opened);
  private readonly injector = inject(Injector);
  private readonly presence = inject(OwnPresence);
  private readonly activity = inject(Activity);

  start(): End {
    const subscriptions = new Subscriptions();
    let timer: ReturnType<typeof setTimeout> | undefined;
    let toast: Promise<HTMLIonToastElement> | null = null;

    const later = (step: () => void) => {
      clearTimeout(timer);
      timer = setTimeout(step, PATIENCE_MS);
    };
    const showToast = async () => {
      const shown = toast = this.showToast();
      await (await shown).onDidDismiss();
      if (toast === shown) toast = null;
    };
    const hideToast = () => {
      void toast?.then(shown => shown.dismiss());
      toast = null;
    };
    // During a call on the native screen its own watch speaks.
    const heard = (handler: () => void) => () => {
      if (!this.layers.isOpen(NATIVE_CALL)) handler();
    };

    subscriptions.add(
      () => clearTimeout(timer),
      hideToast,
      this.network.onDisconnect(heard(() => later(async () => {
        if (!toast && !await this.network.isOnline()) await showToast();
      }))),
      this.network.onConnect(heard(() => {
        hideToast();
        void this.activity.reloadBlocked();
        later(() => void this.presence.joinAgain());
      })),
    );
    // It stays while one goes on, and must not lie over what is read there.
    const following = effect(() => {
      this.opened.top();
      requestAnimationFrame(async () => {
        const shown = toast;
        if (!shown || (await shown).position === toastPosition() || shown !== toast) return;
        hideToast();
        void showToast();
      });
    }, { injector: this.injector });
    subscriptions.add(() => following.destroy());
    return () => subscriptions.end();
  }

  private async showToast(): Promise<HTMLIonToastElement> {
    const toast = await this.toasts.create({
      message: this.translate.instant('missingNetworkInApp'),
      cssClass: ['drovo-toast', 'custom-no-internet'],
      position: toastPosition(),
      buttons: [{ text: 'X', role: 'cancel' }],
    });
    await toast.present();
    return toast;
  }
}

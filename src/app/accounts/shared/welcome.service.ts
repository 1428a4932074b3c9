import { inject, Service } from '@angular/core';
import { Platform } from '@ionic/angular';
import { Layers } from '../../core/panels/layers';
import { UserProvider } from '../../core/users/user-provider';
import { Permissions } from '../../platform/permissions';
import { ApiDevice } from '../../shell/shared/api-device';

/** What meets those who have just signed in: a newcomer reads what Drovo is, and a phone asks for its permissions. */
@Service()
export class Welcome {
  private readonly layers = inject(Layers);
  private readonly permissions = inject(Permissions);
  private readonly device = inject(ApiDevice);
  private readonly user = inject(UserProvider);
  /** iOS and browsers ask when something is used for the first time. */
  private readonly asksAhead = inject(Platform).is('hybrid') && inject(Platform).is('android');

  /** Until then the slides lie over the app. */
  over: Promise<unknown> = Promise.resolve();

  /** Over when the slides cover the screen; the app opens under them. */
  async greet(): Promise<void> {
    const load = () => import('../modal-account-registered/modal-account-registered.page').then(file => file.ModalAccountRegisteredPage);
    await load();
    this.over = this.layers.open('account-registered', load, { kind: 'page' });
  }

  async askForPermissions(): Promise<void> {
    await this.over;
    // The session may have ended under the slides.
    if (!this.asksAhead || !this.user.currentUser().id) return;
    await this.permissions.request('photos', 'camera', 'microphone', 'location');
    const location = await this.permissions.state('location').catch(() => 'denied');
    if (location === 'granted') await this.device.setGpsClientAgree().catch(() => undefined);
  }
}

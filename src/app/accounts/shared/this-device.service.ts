import { inject, Service } from '@angular/core';
import { Device } from '../../platform/device';
import { ENVIRONMENT } from '../../platform/environment';
import { Push } from '../../platform/push';
import { ApiRegister } from './api-register';

const NOT_YET = { received: () => undefined, opened: () => undefined };

/** What every way into the app says about the device. */
@Service()
export class ThisDevice {
  private readonly device = inject(Device);
  private readonly push = inject(Push);
  private readonly requests = inject(ApiRegister);
  private readonly version = inject(ENVIRONMENT).appVersion;

  /** The id at the push service: null until that has answered. */
  fcmToken: string | null = null;

  readonly language = () => this.device.language();
  readonly id = async () => (await this.device.identity()).device;

  /** The backend learns of the device before anybody signs in. */
  async announce(): Promise<void> {
    const [fcm_token, language, identity, info] = await Promise.all([
      this.push.start(NOT_YET), this.device.language(), this.device.identity(), this.device.info(),
    ]);
    this.fcmToken = fcm_token;
    await this.requests.announceDevice({
      fcm_token,
      cordova: info?.webViewVersion,
      model: info?.model,
      platform: identity.platform,
      device_id: identity.device,
      version: info?.osVersion,
      manufacturer: info?.manufacturer,
      language,
      app_version: this.version,
    }).catch(() => undefined);
  }
}

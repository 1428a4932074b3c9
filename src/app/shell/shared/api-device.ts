/*
 * Wraps the authenticated requests about this device and the user's consents, and passes each
 * reply through accepted before the caller gets it. Most of them are a plain POST through one
 * private helper. Registering the push token differs, as it first collects what the platform knows
 * of the device.
 */
import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import { accepted, ApiService } from '../../core/requests/api.service';
import { Device } from '../../platform/device';
import { ENVIRONMENT } from '../../platform/environment';

/** What the server is told of this device, and what its user has agreed to. */
@Service()
export class ApiDevice {
  private readonly api = inject(ApiService);
  private readonly device = inject(Device);
  private readonly environment = inject(ENVIRONMENT);

  /** Tells the server where pushes for this device go. */
  async updateFcmToken(fcmToken: string): Promise<Reply> {
    // Both are asked at the same time, and if either fails, no request is sent. The identity must
    // be an object, while info may be missing: its fields are then undefined.
    const [{ device }, info] = await Promise.all([this.device.identity(), this.device.info()]);
    // The web platform also reports info, so having it is not enough. Only a platform other than
    // 'web' sends the app version.
    const inPhoneShell = !!info && info.platform !== 'web';
    return this.api.putAuthenticated<Reply>('/user/profile/fcm', {
      user: { fcm_token: fcmToken },
      web_user_agent: navigator.userAgent,
      web_language: navigator.language,
      web_languages: navigator.languages.join(','),
      web_platform: navigator.platform,
      cordova: info?.webViewVersion,
      model: info?.model,
      platform: info?.platform,
      device_id: device ?? undefined,
      version: info?.osVersion,
      manufacturer: info?.manufacturer,
      app_version: inPhoneShell ? this.environment.appVersion : undefined,
    }).then(accepted);
  }
  /**
   * The short calls are arrow fields, so they keep their `this` when they are passed on as
   * callbacks.
   */
  clearPushToken = () => this.tell('/push/clear-token');
  setTimezone = (timezone: string) => this.tell('/user/config/timezone', { timezone });
  /**
   * The one GET among them, which is why it does not go through tell.
   */
  sendActivityPing = () => this.api.getAuthenticated<Reply>('/user/profile/ping').then(accepted);

  setGpsClientAgree = () => this.tell('/user/profile/agree-gps-client');
  agreeAbuseContent = () => this.tell('/user/profile/agree-abuse');

  private tell(path: string, body?: object): Promise<Reply> {
    return this.api.postAuthenticated<Reply>(path, body).then(accepted);
  }
}

import { Service } from '@angular/core';
import { injectLater } from './inject-later';
import { Capacitor } from '@capacitor/core';
import { type PushNotificationSchema, PushNotifications } from '@capacitor/push-notifications';
import type { PushPayload } from '@contract/records';

export interface PushHandlers {
  /** A push came in while the app runs. */
  received(push: PushPayload): void;
  /** The person tapped a push. */
  opened(push: PushPayload): void;
}

const payload = ({ title, body, data }: PushNotificationSchema): PushPayload =>
  ({ title, body, additionalData: typeof data === 'string' ? JSON.parse(data) : data });

/** The hosted push service. Started again, it hands pushes to the newest handlers alone. */
@Service()
export class Push {
  private readonly notices = injectLater(() => import('./web/notices').then(file => file.Notices));
  private handlers: PushHandlers | null = null;
  private registration?: Promise<string | null>;

  /** Answers the device's id at the service, null where there is none. */
  start(handlers: PushHandlers): Promise<string | null> {
    this.handlers = handlers;
    return this.registration ??= this.register().catch(() => null);
  }

  /** For a browser, which has no push service: a push that came through the socket. Out of sight, the app shows a notice. */
  handOn(push: PushPayload): void {
    if (Capacitor.isNativePlatform()) return;
    this.handlers?.received(push);
    if (document.hidden) void this.notices().then(notices => notices.show(push, () => this.handlers?.opened(push)));
  }

  private async register(): Promise<string | null> {
    if (!Capacitor.isNativePlatform()) return null;
    await PushNotifications.addListener('pushNotificationReceived', push => this.handlers?.received(payload(push)));
    await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
      this.handlers?.opened(payload(notification)));
    if ((await PushNotifications.requestPermissions()).receive !== 'granted') return null;
    return new Promise((resolve, reject) => {
      void PushNotifications.addListener('registration', ({ value }) => resolve(value));
      void PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error)));
      PushNotifications.register().catch(reject);
    });
  }
}

import { Service } from '@angular/core';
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
  private handlers: PushHandlers | null = null;
  private registration?: Promise<string | null>;

  /** Answers the device's id at the service, null where there is none. */
  start(handlers: PushHandlers): Promise<string | null> {
    this.handlers = handlers;
    return this.registration ??= this.register().catch(() => null);
  }

  /** A push that came another way: a browser without push service gets it through the socket. */
  handOn(push: PushPayload, how: keyof PushHandlers = 'received'): void {
    this.handlers?.[how](push);
  }

  private async register(): Promise<string | null> {
    if (!Capacitor.isNativePlatform()) return null;
    await PushNotifications.addListener('pushNotificationReceived', push => this.handOn(payload(push)));
    await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => this.handOn(payload(notification), 'opened'));
    if ((await PushNotifications.requestPermissions()).receive !== 'granted') return null;
    return new Promise((resolve, reject) => {
      void PushNotifications.addListener('registration', ({ value }) => resolve(value));
      void PushNotifications.addListener('registrationError', ({ error }) => reject(new Error(error)));
      PushNotifications.register().catch(reject);
    });
  }
}

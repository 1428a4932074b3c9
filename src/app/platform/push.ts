import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { type PushNotificationSchema, PushNotifications } from '@capacitor/push-notifications';
import type { PushPayload } from '@contract/records';
import { injectLater } from './inject-later';
import type { End } from './listeners';
import { noticeLeave } from './web/notice-leave';

export interface PushHandlers {
  /** A push came in while the app runs. */
  received(push: PushPayload): void;
  /** The person tapped a push. */
  opened(push: PushPayload): void;
}

/** Android hands over texts alone: what the service sent as a record arrives as its JSON. */
function record<T>(value: T | string | undefined): T | undefined {
  if (typeof value !== 'string') return value;
  try {
    return JSON.parse(value) as T;
  } catch {
    return undefined;
  }
}

function payload({ title, body, data }: Pick<PushNotificationSchema, 'title' | 'body' | 'data'>): PushPayload {
  const additionalData = record<PushPayload['additionalData']>(data);
  return { title, body, additionalData: { ...additionalData, extras: record(additionalData?.extras) } };
}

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

  /** For a browser, which lets a page ask for notices at a tap alone. */
  askAtNextTap(): End {
    if (noticeLeave() !== 'default') return () => undefined;
    const ask = () => void Notification.requestPermission();
    addEventListener('click', ask, { once: true });
    return () => removeEventListener('click', ask);
  }

  /** For a browser, which brings nobody back to the app: a notice that somebody is waiting, until this ends. */
  knock(title: string, body: string, image?: string | null): End {
    if (Capacitor.isNativePlatform() || !document.hidden) return () => undefined;
    const notices = this.notices();
    const knock: PushPayload = { title, body, image: image ?? undefined, additionalData: { extras: { type: 'knock' } } };
    notices.then(shown => shown.show(knock, () => undefined)).catch(() => undefined);
    return () => void notices.then(shown => shown.clear('knock')).catch(() => undefined);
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

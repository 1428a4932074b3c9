import { inject, Service } from '@angular/core';
import type { PushPayload } from '@contract/records';
import { NativeStore } from '../native-store';
import { noticeLeave } from './notice-leave';

/** Notices of the browser, shown while the app is not in sight and the person allows them. */
@Service()
export class Notices {
  private readonly store = inject(NativeStore);
  private readonly shown = new Map<Notification, PushPayload>();
  private connection: Notification | null = null;
  private isConnected = false;

  constructor() {
    document.addEventListener('visibilitychange', () => {
      if (!document.hidden) this.connection?.close();
    });
  }

  show(push: PushPayload, onTap: () => void): void {
    const notice = this.open(push.title ?? 'Drovo', { body: push.body ?? push.message, icon: push.image }, onTap);
    if (!notice) return;
    this.shown.set(notice, push);
    notice.onclose = () => this.shown.delete(notice);
  }

  clear(what: string): void {
    const user = /^(?:chat_message_)?(\d+)$/.exec(what)?.[1];
    for (const [notice, { additionalData }] of this.shown) {
      const { type, senderId, caller } = additionalData?.extras ?? {};
      const isMeant = user ? [senderId, caller].some(id => String(id) === user) : type === what;
      if (isMeant) notice.close();
    }
  }

  /** The running connection. A later text takes the place of the one before. */
  async showConnection(): Promise<void> {
    this.isConnected = true;
    const [title, body, icon] = await Promise.all([
      this.store.get('connection_title'), this.store.get('connection_text'), this.store.get('connection_icon'),
    ]);
    if (this.isConnected) this.connection = this.open(title ?? 'Drovo', { body: body ?? '', icon: icon ?? undefined, tag: 'connection', silent: true });
  }

  hideConnection(): void {
    this.isConnected = false;
    this.connection?.close();
    this.connection = null;
  }

  private open(title: string, options: NotificationOptions, onTap?: () => void): Notification | null {
    if (!document.hidden || noticeLeave() !== 'granted') return null;
    const notice = new Notification(title, options);
    notice.onclick = () => {
      window.focus();
      notice.close();
      onTap?.();
    };
    return notice;
  }
}

import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { Platform } from '@ionic/angular';
import type { PushPayload } from '@contract/records';
import { Session } from '../../accounts/shared/session.service';
import { isConnectionPage } from '../../calls/shared/connection-pages';
import { ApiChat } from '../../chat/shared/api-chat';
import { isAboutChat } from '../../chat/shared/chat-push';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { Layers } from '../../core/panels/layers';
import { UserProvider } from '../../core/users/user-provider';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { Sounds } from '../../platform/sounds';
import { INFO_BANNER, NATIVE_CALL, NATIVE_CALL_SMALL, NEW_NOTIFICATION } from '../covers/cover-names';
import { Covers } from '../shared/covers.service';

/** Banners, cards and covers that concern the signed-in user. */
@Service()
export class AppCovers implements RoomHandlers {
  private readonly layers = inject(Layers);
  private readonly covers = inject(Covers);
  private readonly session = inject(Session);
  private readonly bus = inject(EventBus);
  private readonly socket = inject(SocketChannel);
  private readonly native = inject(NativeBridge);
  private readonly user = inject(UserProvider);
  private readonly chat = inject(ApiChat);
  private readonly sounds = inject(Sounds);
  private readonly router = inject(Router);
  private readonly isIos = inject(Platform).is('ios');

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.socket.on('new_notification', () => this.showPill()),
      // The device that was in the connection may be gone, and can't say that it is over.
      this.bus.subscribe('my-account:status', status => status !== 'taken' && this.covers.hideTaken()),
      this.socket.on('publish-taken-status-to-my-devices', ({ action }) => action === 'show' ? this.covers.showTaken() : this.covers.hideTaken()),
      this.socket.on('abuse-content-show', ({ infoType }) => void this.showCard(infoType)),
      this.native.on('video-connection-overlay-show', () => this.coverForNativeCall(NATIVE_CALL, false)),
      this.native.on('video-connection-overlay-hide', () => this.layers.close(NATIVE_CALL)),
      this.native.on('video-connection-overlay-when-pip-show', () => this.coverForNativeCall(NATIVE_CALL_SMALL, true)),
      this.native.on('video-connection-overlay-when-pip-hide', () => this.layers.close(NATIVE_CALL_SMALL)),
      () => this.covers.hideTaken(),
    );
    return () => subscriptions.end();
  }

  async showPush(push: PushPayload): Promise<void> {
    const { id } = this.user.currentUser();
    const whole = await this.withMessage(push);
    if (id !== this.user.currentUser().id || this.mayNotDisturb()) return;
    void this.layers.open(INFO_BANNER,
      () => import('../covers/info-banner/info-banner.component').then(m => m.InfoBannerComponent),
      { inputs: { push: whole }, kind: 'note' });
  }

  /** The phone's push service brings a chat message without its text and its sender's picture. */
  private async withMessage(push: PushPayload): Promise<PushPayload> {
    const extras = push.additionalData?.extras;
    if (push.message || !extras?.chatId || !isAboutChat(extras)) return push;
    const message = await this.chat.getSingleMessage(Number(extras.chatId)).catch(() => null);
    return message ? { ...push, title: message.title, message: message.content, image: message.image ?? undefined } : push;
  }

  private showPill(): void {
    if (this.mayNotDisturb()) return;
    if (this.isIos) this.sounds.vibrate();
    else this.native.send('vibrate-light');
    if (this.layers.isOpen(NEW_NOTIFICATION)) return;
    void this.layers.open(NEW_NOTIFICATION,
      () => import('../covers/new-notification/new-notification.component').then(m => m.NewNotificationComponent),
      { kind: 'note' });
  }

  /** Notices would cover the price of a call or job. */
  private mayNotDisturb(): boolean {
    return isConnectionPage(this.router.url);
  }

  private async showCard(card: 'yellow-card' | 'red-card'): Promise<void> {
    this.covers.showAbuseContent(card);
    if (card === 'red-card') await this.session.removedByOperators();
    // What they took away goes from every screen.
    else await this.user.getMyAccountAndData().catch(() => undefined);
  }

  private coverForNativeCall(name: string, logo: boolean): void {
    void this.layers.open(name, () => import('../covers/logo-cover/logo-cover.component').then(m => m.LogoCoverComponent),
      { inputs: { logo }, kind: 'cover' });
  }
}

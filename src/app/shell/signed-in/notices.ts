import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { Platform } from '@ionic/angular';
import type { PushPayload } from '@contract/records';
import { isConnectionPage } from '../../calls/shared/connection-pages';
import { ApiChat } from '../../chat/shared/api-chat';
import { isAboutChat } from '../../chat/shared/chat-push';
import { Conversations } from '../../chat/shared/conversations.service';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { Layers } from '../../core/panels/layers';
import { UserProvider } from '../../core/users/user-provider';
import type { End } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { Sounds } from '../../platform/sounds';

const PILL = 'new-notification';

/** Shows what comes in while the app is open, but over no call or job: it would cover the price. */
@Service()
export class Notices implements RoomHandlers {
  private readonly layers = inject(Layers);
  private readonly router = inject(Router);
  private readonly socket = inject(SocketChannel);
  private readonly native = inject(NativeBridge);
  private readonly user = inject(UserProvider);
  private readonly chat = inject(ApiChat);
  private readonly conversations = inject(Conversations);
  private readonly sounds = inject(Sounds);
  private readonly isIos = inject(Platform).is('ios');

  start(): End {
    return this.socket.on('new_notification', () => this.mayDisturb() && this.showPill());
  }

  /** In a banner, which a tap follows to what it is about. */
  async show(push: PushPayload): Promise<void> {
    const extras = push.additionalData?.extras;
    // A message of the conversation that is on the screen
    if (isAboutChat(extras) && this.conversations.isOpen(Number(extras?.senderId))) return;
    this.sounds.vibrate();
    const { id } = this.user.currentUser();
    const whole = await this.withMessage(push);
    if (id !== this.user.currentUser().id || !this.mayDisturb()) return;
    void this.layers.open('info-banner', () => import('../covers/info-banner/info-banner.component').then(m => m.InfoBannerComponent),
      { inputs: { push: whole }, kind: 'note' });
  }

  private mayDisturb(): boolean {
    return !isConnectionPage(this.router.url);
  }

  /** The phone's push service brings a chat message without its text and its sender's picture. */
  private async withMessage(push: PushPayload): Promise<PushPayload> {
    const extras = push.additionalData?.extras;
    if (push.message || !extras?.chatId || !isAboutChat(extras)) return push;
    const message = await this.chat.getSingleMessage(Number(extras.chatId)).catch(() => null);
    return message ? { ...push, title: message.title, message: message.content, image: message.image ?? undefined } : push;
  }

  private showPill(): void {
    if (this.isIos) this.sounds.vibrate();
    else this.native.send('vibrate-light');
    if (this.layers.isOpen(PILL)) return;
    void this.layers.open(PILL, () => import('../covers/new-notification/new-notification.component').then(m => m.NewNotificationComponent),
      { kind: 'note' });
  }
}

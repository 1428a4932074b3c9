import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { WELCOME_SLIDES } from '../../accounts/shared/welcome-slides';
import { Conversations } from '../../chat/shared/conversations.service';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { Layers } from '../../core/panels/layers';
import { Refusal } from '../../core/requests/api.service';
import { GlobalVar } from '../../core/users/global-var';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { ApiSharing } from '../../promo/shared/api-sharing';
import { Toasts } from '../../ui/toasts';

/** Opens the profile behind a code or link with which the phone has opened the app. */
@Service()
export class SharedProfile implements RoomHandlers {
  private readonly native = inject(NativeStore);
  private readonly phone = inject(NativeBridge);
  private readonly api = inject(ApiSharing);
  private readonly globalVar = inject(GlobalVar);
  private readonly card = inject(ProfileCard);
  private readonly toasts = inject(Toasts);
  private readonly conversations = inject(Conversations);
  private readonly bus = inject(EventBus);
  private readonly layers = inject(Layers);

  start(): End {
    const subscriptions = new Subscriptions();
    const openCode = () => void this.open('share_profile', this.api.qrUser);
    const openLink = () => void this.open('share_profile_deep_link', this.api.qrUserDeepLink);
    subscriptions.add(
      this.phone.on('share_profile_show', openCode),
      this.phone.on('share_profile_show_deep_link', openLink),
    );
    const openBoth = () => {
      openCode();
      openLink();
    };
    // What came before anybody was signed in. A newcomer sees the welcome slides first; they end with this topic.
    if (this.layers.isOpen(WELCOME_SLIDES)) subscriptions.add(this.bus.subscribe('check:permissions', openBoth));
    else openBoth();
    return () => subscriptions.end();
  }

  /** Without an answer the code waits for the next time. */
  private async open(key: 'share_profile' | 'share_profile_deep_link', find: (code: string) => Promise<UserRecord>): Promise<void> {
    const code = (await this.native.get(key))?.share_profile;
    if (!code) return;
    try {
      const user = await find(code);
      if (Number(user.id) === Number(await this.globalVar.getUserId())) {
        this.bus.publish('app:open-page-tabs', 'MyAccountPage');
      } else {
        void this.card.open(user);
        this.conversations.close();
      }
    } catch (error) {
      void this.toasts.failure(error);
      if (!(error instanceof Refusal)) return;
    }
    await this.native.remove(key);
  }
}

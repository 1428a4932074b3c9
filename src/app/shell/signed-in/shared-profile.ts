import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { Welcome } from '../../accounts/shared/welcome.service';
import { Calls } from '../../calls/shared/calls.service';
import { Conversations } from '../../chat/shared/conversations.service';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { Pages } from '../../core/pages/pages';
import { Refusal } from '../../core/requests/api.service';
import { GlobalVar } from '../../core/users/global-var';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { pause } from '../../platform/pause';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { ApiSharing } from '../../promo/shared/api-sharing';
import { Toasts } from '../../ui/toasts';

const LOOK_MS = 1_000;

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
  private readonly pages = inject(Pages);
  private readonly welcome = inject(Welcome);
  private readonly calls = inject(Calls);

  start(): End {
    const subscriptions = new Subscriptions();
    let hasEnded = false;
    const isOver = () => hasEnded;
    const openCode = () => void this.open('share_profile', this.api.qrUser, isOver);
    const openLink = () => void this.open('share_profile_deep_link', this.api.qrUserDeepLink, isOver);
    subscriptions.add(
      () => hasEnded = true,
      this.phone.on('share_profile_show', openCode),
      this.phone.on('share_profile_show_deep_link', openLink),
    );
    // What came before anybody was signed in. A newcomer sees the welcome slides first.
    void this.welcome.over.then(() => {
      if (hasEnded) return;
      openCode();
      openLink();
    });
    return () => subscriptions.end();
  }

  /** Without an answer the code waits for the next time. */
  private async open(
    key: 'share_profile' | 'share_profile_deep_link', find: (code: string) => Promise<UserRecord>, isOver: () => boolean,
  ): Promise<void> {
    const code = (await this.native.get(key))?.share_profile;
    if (!code) return;
    try {
      const user = await find(code);
      // It would cover the price, or the button that answers. Who finds the own profile would be led out of the call.
      while (await this.calls.isBusy()) await pause(LOOK_MS);
      if (isOver()) return;
      if (Number(user.id) === Number(await this.globalVar.getUserId())) {
        await this.pages.openTab('my-account');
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

import { inject, Service } from '@angular/core';
import type { ProfileRecord, Reply } from '@contract/records';
import type { UiLanguage } from '@contract/words';
import { NavController } from '@ionic/angular';
import { AppStack } from '../../core/app-stack';
import { EventBus } from '../../core/event-bus';
import { KeyValueStore } from '../../core/key-value-store';

/** What an accepted sign-in answers, however it was made. */
export interface SignInReply extends Reply {
  token?: string | null;
  id?: number;
  application_language?: UiLanguage | null;
  dark_mode?: boolean | null;
  profile?: ProfileRecord;
  errors?: Record<string, string[]>;
}

/** Begins the time of one signed-in user on this device. */
@Service()
export class Session {
  private readonly storage = inject(KeyValueStore);
  private readonly bus = inject(EventBus);
  private readonly history = inject(AppStack);
  private readonly navigation = inject(NavController);

  async start(reply: SignInReply & { token: string }): Promise<void> {
    await this.storage.set('token', reply.token);
    await this.storage.set('user_id', reply.id ?? null);
    await this.history.clearStack();
    this.bus.publish('app:full-init', { permissions: true });
    await this.history.navPush('start-tabs');
    await this.navigation.navigateRoot('start-tabs');
  }
}

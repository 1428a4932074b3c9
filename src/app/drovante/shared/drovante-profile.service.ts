import { inject, Service } from '@angular/core';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { EventBus } from '../../core/events/event-bus';
import { Layers } from '../../core/panels/layers';
import { ApiConfig } from '../../core/requests/api-config';
import { ApiProfile } from '../../core/requests/api-profile';
import { Refusal } from '../../core/requests/api.service';
import { GlobalVar } from '../../core/users/global-var';
import { UserProvider } from '../../core/users/user-provider';
import { Toasts } from '../../ui/toasts';

/**
 * One's own Drovante profile: the ways to it, and what becomes of it as a whole. Each of these steps waits for the saves
 * before it, and those after it wait for it. A step that fails changes nothing here; show it with a `Form`.
 */
@Service()
export class DrovanteProfile {
  private readonly saves = inject(OwnProfile);
  private readonly user = inject(UserProvider);
  private readonly profile = inject(ApiProfile);
  private readonly config = inject(ApiConfig);
  private readonly globalVar = inject(GlobalVar);
  private readonly layers = inject(Layers);
  private readonly bus = inject(EventBus);
  private readonly toasts = inject(Toasts);

  /** To the creator, or to the editor for who is published or has a draft: leaving the creator would delete either. */
  async open(): Promise<void> {
    try {
      const { config } = await this.config.getUserConfig();
      await (config.show_creator && !this.user.currentUser().is_drovante ? this.openCreator() : this.edit());
    } catch (error) {
      await this.toasts.failure(error);
    }
  }

  edit(inputs: { asksForAvatar?: boolean } = {}): Promise<void> {
    return this.layers.open('my-account-drovante',
      () => import('../my-account-drovante/my-account-drovante.component').then(m => m.MyAccountDrovanteComponent), { kind: 'page', inputs });
  }

  private openCreator(): Promise<void> {
    return this.layers.open('creator', () => import('../drovo-creator/drovo-creator.component').then(m => m.DrovoCreatorComponent), { kind: 'page' });
  }

  /** From then on everybody finds the person, who is free, on the start tab. */
  publish(): Promise<void> {
    return this.saves.inTurn(async () => {
      await this.user.publishDrovanteProfile();
      // Who is published gets the editor whatever the server says.
      void this.config.updateConfig({ show_creator: false }).catch(() => undefined);
      this.user.change({ is_drovante: true });
      this.globalVar.setIsDrovante(true);
      this.globalVar.setUserStatus('free');
      void this.user.getMyAccountAndData().catch(() => undefined);
      this.bus.publish('account-show-loading');
      this.layers.closePages();
      this.bus.publish('app:open-page', 'StartTabsPage');
      this.bus.publish('start-page:jump-to-top');
    });
  }

  /** Keeps what was entered, to go on with in the editor. */
  saveDraft(): Promise<void> {
    return this.saves.inTurn(async () => {
      await this.profile.saveDraft().catch((error: unknown) => {
        if (!(error instanceof Refusal)) throw error;
        // Another device has published it.
        void this.user.getMyAccountAndData().catch(() => undefined);
        throw new Refusal({ message: 'nieMoznaZapisacWersjiRoboczej' });
      });
      await this.config.updateConfig({ show_creator: false });
    });
  }

  /** Everything that was entered in the creator. */
  delete(): Promise<void> {
    return this.saves.inTurn(async () => {
      const failure = await this.profile.deleteDrovanteData().then(() => null, (error: unknown) => error);
      await this.user.getMyAccountAndData().catch(() => undefined);
      const { location, price, birth_date } = this.user.currentUser();
      // When nothing is left, only the answer got lost.
      if (failure && (location || price || birth_date)) throw failure;
    });
  }

  /** `slot` from 1 to 3. */
  deleteCoverVideo(slot: number): Promise<void> {
    return this.saves.inTurn(async () => {
      await this.profile.deleteVideo(slot);
      await this.user.getMyAccountAndData().catch(() => undefined);
    });
  }
}

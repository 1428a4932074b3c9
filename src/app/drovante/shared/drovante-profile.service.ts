import { inject, Service } from '@angular/core';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { Pages } from '../../core/pages/pages';
import { Layers } from '../../core/panels/layers';
import { ApiConfig } from '../../core/requests/api-config';
import { ApiProfile } from '../../core/requests/api-profile';
import { Refusal } from '../../core/requests/api.service';
import { GlobalVar } from '../../core/users/global-var';
import { UserProvider } from '../../core/users/user-provider';
import { Feed } from '../../feed/shared/feed.service';
import { Covers } from '../../shell/shared/covers.service';
import { OwnPresence } from '../../shell/shared/own-presence.service';
import { Toasts } from '../../ui/toasts';
import { ApiDrovante } from './api-drovante';

/**
 * One's own Drovante profile: the ways to it, and what becomes of it as a whole. Each of these steps waits for the saves
 * before it, and those after it wait for it. A step that fails changes nothing here; show it with a `Form`.
 */
@Service()
export class DrovanteProfile {
  private readonly saves = inject(OwnProfile);
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiDrovante);
  private readonly profile = inject(ApiProfile);
  private readonly config = inject(ApiConfig);
  private readonly globalVar = inject(GlobalVar);
  private readonly presence = inject(OwnPresence);
  private readonly covers = inject(Covers);
  private readonly layers = inject(Layers);
  private readonly feed = inject(Feed);
  private readonly pages = inject(Pages);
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
    // Who comes here has chosen between client and Drovante.
    if (this.user.currentUser().account_first_enter_decision) {
      void this.api.setDecisionInMyAccount().then(() => this.user.change({ account_first_enter_decision: false }), () => undefined);
    }
    return this.layers.open('creator', () => import('../drovo-creator/drovo-creator.component').then(m => m.DrovoCreatorComponent), { kind: 'page' });
  }

  /** The creator has been gone through: from now on the editor opens, with what was entered. */
  finishCreator(): void {
    void this.saves.inTurn(() => this.config.updateConfig({ show_creator: false })).catch(() => undefined);
  }

  /** From then on everybody finds the person, who is free, on the start tab. */
  publish(): Promise<void> {
    return this.saves.inTurn(async () => {
      // The role comes with the profile; publishing alone doesn't give it.
      await this.profile.updateProfile({ is_drovante: true });
      try {
        await this.api.publishDrovanteProfile();
      } catch (error) {
        await this.profile.updateProfile({ is_drovante: false }).catch(() => undefined);
        throw error;
      }
      // Who is published gets the editor whatever the server says.
      void this.config.updateConfig({ show_creator: false }).catch(() => undefined);
      this.user.change({ is_drovante: true });
      this.globalVar.setIsDrovante(true);
      this.globalVar.setUserStatus('free');
      void this.presence.announce('free');
      void this.user.getMyAccountAndData().catch(() => undefined);
      this.covers.celebratePublishedProfile();
      await this.pages.openTab();
      this.feed.toTop();
    });
  }

  /** Keeps what was entered, to go on with in the editor. */
  saveDraft(): Promise<void> {
    return this.saves.inTurn(async () => {
      await this.api.saveDraft().catch((error: unknown) => {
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
      const failure = await this.deleteEntered().then(() => null, (error: unknown) => error);
      await this.user.getMyAccountAndData().catch(() => undefined);
      const { location, price, birth_date, description, tags, path_promo_video } = this.user.currentUser();
      // When nothing is left, only the answer got lost.
      if (failure && (location || price || birth_date || description || tags?.[0] || path_promo_video)) throw failure;
    });
  }

  private async deleteEntered(): Promise<void> {
    await this.profile.updateProfile({ is_drovante: false, birth_date: null, location: null, price: 0 });
    await this.config.updateConfig({ show_creator: true });
    await this.api.deleteDrovanteData();
  }

  /** `slot` from 1 to 3. */
  deleteCoverVideo(slot: number): Promise<void> {
    return this.saves.inTurn(async () => {
      await this.api.deleteVideo(slot);
      await this.user.getMyAccountAndData().catch(() => undefined);
    });
  }
}

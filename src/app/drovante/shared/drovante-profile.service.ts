import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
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
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ApiDrovante } from './api-drovante';
import { isAdult } from './profile-rules';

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
  private readonly translate = inject(TranslateService);

  /**
   * To the creator, or to the editor for who is published or has a draft: leaving the creator would delete either. Nobody is
   * published without a birth date, though, and only the creator asks for it: the one entered there may not have arrived.
   */
  async open(): Promise<void> {
    try {
      const [{ config }, isPublished] = await Promise.all([this.config.getUserConfig(), this.isPublished()]);
      const asksAnew = config.show_creator || !isAdult(this.user.currentUser().birth_date);
      await (asksAnew && !isPublished ? this.openCreator() : this.edit());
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

  /** Asked anew: another device may have published it, or this one, whose answer got lost. */
  async isPublished(): Promise<boolean> {
    await this.user.getMyAccountAndData();
    return this.user.currentUser().is_drovante ?? false;
  }

  /** The creator has been gone through: from now on the editor opens, with what was entered. */
  finishCreator(): void {
    void this.saves.inTurn(() => this.config.updateConfig({ show_creator: false })).catch(() => undefined);
  }

  /** From then on everybody finds the person, who is free, on the start tab. */
  publish(): Promise<void> {
    return this.saves.inTurn(async () => {
      const isPublished = await this.isPublished();
      try {
        // The role comes with the profile; publishing alone doesn't give it.
        await this.profile.updateProfile({ is_drovante: true });
        await this.api.publishDrovanteProfile();
      } catch (error) {
        if (!isPublished) await this.profile.updateProfile({ is_drovante: false }).catch(() => undefined);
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

  /** Everything that was entered in the creator. What is published stays: deleting that takes the password, in the settings. */
  delete(): Promise<void> {
    return this.saves.inTurn(async () => {
      if (await this.isPublished()) {
        await this.pages.openTab();
        const text = this.translate.instant('jestesTerazDrovante') as string;
        return void this.toasts.show(text.replace('[nick]', this.user.currentUser().nick), TOAST_MS.server);
      }
      await this.profile.updateProfile({ is_drovante: false, birth_date: null, location: null, price: 0 });
      await this.config.updateConfig({ show_creator: true });
      const failure = await this.api.deleteDrovanteData().then(() => null, (error: unknown) => error);
      await this.user.getMyAccountAndData().catch(() => undefined);
      const { location, price, birth_date, description, tags, path_promo_video } = this.user.currentUser();
      // When nothing is left, only the answer to this last request got lost.
      if (failure && (location || price || birth_date || description || tags?.[0] || path_promo_video)) throw failure;
    });
  }

  /** `slot` from 1 to 3. */
  deleteCoverVideo(slot: number): Promise<void> {
    return this.saves.inTurn(async () => {
      await this.api.deleteVideo(slot);
      await this.user.getMyAccountAndData().catch(() => undefined);
    });
  }
}

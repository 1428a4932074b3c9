import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonContent, IonIcon, IonProgressBar, IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import {
  cameraOutline, ellipsisHorizontal, ellipsisVertical, manOutline, trophyOutline, womanOutline,
} from 'ionicons/icons';
import type { UserRecord } from '@contract/records';
import { afterStart } from '../../core/panels/after-start';
import { UserProvider } from '../../core/users/user-provider';
import { DrovanteProfile } from '../../drovante/shared/drovante-profile.service';
import { ActionMenus } from '../../help/shared/action-menus.service';
import { OwnAvatar } from '../../media/shared/own-avatar.service';
import { GalleryToolsComponent } from '../../media/shared/own-gallery/gallery-tools.component';
import { OwnGalleryComponent } from '../../media/shared/own-gallery/own-gallery.component';
import { PhotoUploads } from '../../media/shared/photo-uploads.service';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { SettingsMenu } from '../../settings/shared/settings-menu.service';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { CountBadgeComponent } from '../../ui/count-badge/count-badge.component';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { WideLogoComponent } from '../../ui/wide-logo/wide-logo.component';
import { BalanceBoxComponent } from '../../wallet/shared/balance-box/balance-box.component';
import { Balance } from '../../wallet/shared/balance.service';
import { RankingAndEarnings } from '../../wallet/shared/ranking-and-earnings.service';
import { AccountTypeDecisionComponent } from '../account-type-decision/account-type-decision.component';
import { Editors } from '../shared/editors.service';
import { OwnProfile } from '../shared/own-profile.service';
import { ProfileFieldComponent } from '../shared/profile-field/profile-field.component';
import { VerificationButtonComponent } from '../shared/verification-button/verification-button.component';

const TEXTS = [
  { field: 'first_name', title: 'imie', empty: 'imie' },
  { field: 'last_name', title: 'nazwisko', empty: 'nazwisko' },
  { field: 'description_client', title: 'oMnie', empty: 'opiszSiebieWKilkiSlowach' },
] as const;

/** What a client shows of themselves, each part with the way to change it, and what belongs to their account. */
@Component({
  selector: 'my-account-content',
  imports: [
    AccountTypeDecisionComponent, AvatarComponent, BalanceBoxComponent, CountBadgeComponent, FailurePanelComponent, GalleryToolsComponent,
    IonContent, IonIcon, IonProgressBar, IonSkeletonText, OwnGalleryComponent, PageHeaderComponent, ProfileFieldComponent, TranslatePipe,
    VerificationButtonComponent, WideLogoComponent,
  ],
  templateUrl: './my-account-content.component.html',
  styleUrl: './my-account-content.component.css',
})
export class MyAccountContentComponent {
  private readonly provider = inject(UserProvider);
  private readonly drovante = inject(DrovanteProfile);
  private readonly editors = inject(Editors);
  private readonly profile = inject(OwnProfile);
  private readonly menus = inject(ActionMenus);
  private readonly card = inject(ProfileCard);
  private readonly settings = inject(SettingsMenu);
  private readonly ranking = inject(RankingAndEarnings);
  private readonly balance = inject(Balance);
  private readonly uploads = inject(PhotoUploads);
  private readonly gallery = viewChild(OwnGalleryComponent);

  protected readonly avatar = inject(OwnAvatar);
  protected readonly user = this.provider.currentUser;
  protected readonly news = this.provider.fastMessageCounter;
  protected readonly failed = signal(false);
  protected readonly isSendingPhotos = computed(() => !!this.uploads.at('client').length);
  protected readonly edited = computed(() => this.gallery()?.editGallery() ? this.gallery() : null);
  protected readonly genderIcon = computed(() => ({ male: manOutline, female: womanOutline, unisex: null })[this.user().gender ?? 'unisex']);
  protected readonly languages = computed(() => (this.user().languages ?? []).map(({ title }) => title));
  protected readonly texts = TEXTS;
  protected readonly icons = { cameraOutline, ellipsisHorizontal, ellipsisVertical, trophyOutline };

  constructor() {
    this.provider.saveActivity({ action: 'enter_my_account' }).catch(() => undefined);
    // A tap opens them at once, and also when the network has gone.
    afterStart().then(() => Promise.all([
      import('../edit-profile-input/edit-profile-input.component'), import('../edit-select-language/edit-select-language.component'),
    ])).catch(() => undefined);
  }

  /** Another device may have changed it. */
  refresh(): void {
    this.failed.set(false);
    void this.balance.refresh();
    this.provider.getMyAccountAndData().catch(() => this.failed.set(true));
  }

  closeEditGallery(): void {
    this.edited()?.openEditGallery();
  }

  protected focusField(field: typeof TEXTS[number]['field']): void {
    void this.editors.text(field, this.user()[field], text => this.profile.save({ [field]: text }));
  }

  protected editLanguagesModal(): void {
    void this.editors.languages(languages => this.profile.saveLanguages(languages, 'client'));
  }

  protected openRanking(): void {
    void this.ranking.openNews();
  }

  protected openUserSettings(): void {
    void this.settings.open();
  }

  protected async openUserExtraDropdown(tap: Event): Promise<void> {
    const action = await this.menus.forOwnAccount(tap);
    const { id, nick, path_thumbnail } = this.user();
    if (action === 'delete-avatar') await this.avatar.delete();
    else if (action) await this.card.open({ id, nick, path_thumbnail } as UserRecord);
  }

  protected showDrovanteOption(): void {
    void this.drovante.open();
  }
}

import { afterNextRender, Component, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import {
  IonContent, IonIcon, IonRefresher, IonRefresherContent, type RefresherCustomEvent, type ViewWillEnter, type ViewWillLeave,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ellipsisHorizontal, shareSocialOutline, videocamOutline } from 'ionicons/icons';
import type { CoverVideoEntry, PhotoEntry } from '@contract/records';
import { Waits } from '../../core/helpers/waits';
import { darkenStatusBar } from '../../core/panels/in-sight';
import { callButton } from '../../core/users/presence';
import { UserProvider } from '../../core/users/user-provider';
import { DrovanteProfile } from '../../drovante/shared/drovante-profile.service';
import { OwnVideos } from '../../drovante/shared/own-video/own-videos.service';
import { CircleProgressUploadComponent } from '../../media/shared/circle-progress-upload/circle-progress-upload.component';
import { Uploads } from '../../media/shared/uploads.service';
import { ProfileSharing } from '../../promo/shared/profile-sharing.service';
import { PromoVideoComponent } from '../../promo/shared/promo-video/promo-video.component';
import { PromoVideoEditor } from '../../promo/shared/promo-video-editor.service';
import { SettingsMenu } from '../../settings/shared/settings-menu.service';
import { BottomSheet } from '../../shell/shared/bottom-action-container/bottom-sheet.service';
import { OwnStatusComponent } from '../../shell/shared/own-status/own-status.component';
import { Toasts } from '../../ui/toasts';
import { ConnectionButtonComponent } from '../shared/connection-button/connection-button.component';
import { CoverHeaderComponent } from '../shared/cover-header/cover-header.component';
import { DrovoCode } from '../shared/drovo-code.service';
import { Gallery } from '../shared/gallery.service';
import { ProfileDetailsComponent } from '../shared/profile-details/profile-details.component';
import { ProfilePanelComponent } from '../shared/profile-panel/profile-panel.component';

/** Scrolled further than this, the header turns solid and the promo video rests. */
const HEADER_PX = 200;

/** A Drovante's own profile as others see it, with the ways to change and to share it. */
@Component({
  selector: 'page-my-profile',
  imports: [
    ConnectionButtonComponent, CircleProgressUploadComponent, CoverHeaderComponent, IonContent, IonIcon, IonRefresher, IonRefresherContent,
    OwnStatusComponent, ProfileDetailsComponent, ProfilePanelComponent, PromoVideoComponent, TranslatePipe,
  ],
  templateUrl: './my-profile.page.html',
  styleUrl: './my-profile.page.css',
})
export class MyProfilePage implements ViewWillEnter, ViewWillLeave {
  private readonly provider = inject(UserProvider);
  private readonly uploads = inject(Uploads);
  private readonly videos = inject(OwnVideos);
  private readonly promo = inject(PromoVideoEditor);
  private readonly editor = inject(DrovanteProfile);
  private readonly gallery = inject(Gallery);
  private readonly settings = inject(SettingsMenu);
  private readonly sheet = inject(BottomSheet);
  private readonly sharing = inject(ProfileSharing);
  private readonly code = inject(DrovoCode);
  private readonly toasts = inject(Toasts);
  private readonly content = viewChild.required(IonContent);
  private readonly waits = new Waits();

  /** What others see: the client's photos are no part of it. */
  protected readonly profile = computed(() => {
    const user = this.provider.currentUser();
    return { ...user, photos: user.photos?.filter(({ drovante }) => drovante) };
  });
  protected readonly callButton = computed(() => callButton(this.profile(), false));
  protected readonly upload = computed(() => this.uploads.progress('promo_video'));
  protected readonly uploading = computed(() => ([1, 2, 3] as const).filter(slot => this.uploads.progress(`cover_video_${slot}`)));

  private readonly isShown = signal(false);
  private readonly isPastCover = signal(false);
  protected readonly headerHidden = computed(() => !!this.profile().is_drovante && !this.isPastCover());
  protected readonly playing = linkedSignal(() => this.isShown() && !this.isPastCover());

  /** What a Drovante is reminded of, once. */
  protected readonly alert = signal<'promo' | 'avatar' | null>(null);
  private wasReminded = false;
  protected readonly icons = { ellipsisHorizontal, shareSocialOutline, videocamOutline };

  constructor() {
    darkenStatusBar(this.headerHidden);
    // Beside the template, where every step of a scroll would make the page check itself.
    afterNextRender(async () => {
      const scroller = await this.content().getScrollElement();
      scroller.addEventListener('scroll', () => {
        this.isPastCover.set(scroller.scrollTop > HEADER_PX);
        this.alert.set(null);
      }, { passive: true });
    });
  }

  ionViewWillEnter(): void {
    this.isShown.set(true);
    void this.load();
  }

  ionViewWillLeave(): void {
    this.isShown.set(false);
    this.waits.reset();
    void this.content().scrollToTop();
  }

  /** Another device may have changed it. Without an answer it is asked for again, ever more rarely. */
  private async load(): Promise<void> {
    try {
      await this.provider.getMyAccountAndData();
      this.waits.reset();
      this.remind();
    } catch {
      if (this.isShown()) this.waits.later(() => void this.load());
    }
  }

  protected async doRefresh({ target }: RefresherCustomEvent): Promise<void> {
    await this.provider.getMyAccountAndData().catch(error => this.toasts.failure(error));
    await target.complete();
  }

  /** Not every time: it lies over one's own face. */
  private remind(): void {
    if (this.wasReminded || !this.isShown()) return;
    const { path_promo_video, has_avatar } = this.profile();
    const alerts = [...(path_promo_video || this.upload() ? [] : ['promo', null] as const), ...(has_avatar ? [] : ['avatar', null] as const)];
    const alert = alerts[Math.round(Math.random() * (alerts.length - 1))] ?? null;
    this.alert.set(alert);
    this.wasReminded = !!alert;
  }

  protected doActionFromSystemAlert(alert: 'promo' | 'avatar'): void {
    this.alert.set(null);
    if (alert === 'promo') this.openPromoVideoEditor();
    else void this.editor.edit({ asksForAvatar: true });
  }

  protected async openShareActions(): Promise<void> {
    const action = await this.sheet.choose({ kind: 'share' });
    if (action === 'share') await this.sharing.shareLink(this.profile());
    else if (action === 'share-qr') await this.code.show();
    else if (!action) return;
    else if (!this.profile().path_promo_video && !this.upload()) await this.promo.offer();
    else if (action === 'share-instagram') await this.sharing.shareOnInstagram();
    else await this.sharing.shareVideo();
  }

  protected openUserSettings(): void {
    void this.settings.open();
  }

  protected editMyProfile(): void {
    this.alert.set(null);
    void this.editor.edit();
  }

  protected openPromoVideoEditor(): void {
    void this.promo.open();
  }

  protected turnOnFullPage(): void {
    void this.videos.playPromo();
  }

  protected playCoverVideo(entry: CoverVideoEntry): void {
    // Another one may take its place any moment.
    if (this.upload() || this.uploading().length) void this.toasts.show('przetwarzanieFilmu');
    else void this.videos.playCover(entry);
  }

  protected openPhoto(photo: PhotoEntry): void {
    void this.gallery.open(this.profile().photos!, photo);
  }
}

import { afterNextRender, Component, computed, DestroyRef, effect, type ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { IonButton, IonIcon, IonProgressBar, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { cameraOutline, checkmarkOutline, informationCircleOutline, play, shareSocialOutline, videocamOutline } from 'ionicons/icons';
import { Editors } from '../../account/shared/editors.service';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { ProfileFieldComponent } from '../../account/shared/profile-field/profile-field.component';
import { VerificationButtonComponent } from '../../account/shared/verification-button/verification-button.component';
import { Layers } from '../../core/panels/layers';
import { Overlays } from '../../core/panels/overlays';
import { Panel } from '../../core/panels/panel';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { presenceFrame } from '../../core/users/presence';
import { UserProvider } from '../../core/users/user-provider';
import { CircleProgressUploadComponent } from '../../media/shared/circle-progress-upload/circle-progress-upload.component';
import { OwnAvatar } from '../../media/shared/own-avatar.service';
import { GalleryToolsComponent } from '../../media/shared/own-gallery/gallery-tools.component';
import { OwnGalleryComponent } from '../../media/shared/own-gallery/own-gallery.component';
import { UploadStripComponent } from '../../media/shared/upload-strip/upload-strip.component';
import { ProfileSharing } from '../../promo/shared/profile-sharing.service';
import { PromoVideoEditor } from '../../promo/shared/promo-video-editor.service';
import { OwnStatusComponent } from '../../shell/shared/own-status/own-status.component';
import { AmountPipe } from '../../ui/amount.pipe';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { Form } from '../../ui/form';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { Pin } from '../../wallet/shared/pin.service';
import { CoverVideosComponent } from '../cover-videos/cover-videos.component';
import { DrovanteProfile } from '../shared/drovante-profile.service';
import { OwnVideos } from '../shared/own-video/own-videos.service';
import { profileScore } from '../shared/profile-score';

/** What clients see of a Drovante, each part with the way to change it. A draft is published here. */
@Component({
  selector: 'my-account-drovante',
  imports: [
    AmountPipe, AvatarComponent, CircleProgressUploadComponent, CoverVideosComponent, GalleryToolsComponent, IonButton, IonIcon,
    IonProgressBar, IonSpinner, OwnGalleryComponent, OwnStatusComponent, PageHeaderComponent, ProfileFieldComponent, TranslatePipe,
    UploadStripComponent, VerificationButtonComponent,
  ],
  templateUrl: './my-account-drovante.component.html',
  styleUrl: './my-account-drovante.component.css',
  host: { class: 'rising' },
})
export class MyAccountDrovanteComponent {
  private readonly provider = inject(UserProvider);
  private readonly editors = inject(Editors);
  private readonly saves = inject(OwnProfile);
  private readonly profile = inject(DrovanteProfile);
  private readonly videos = inject(OwnVideos);
  private readonly storage = inject(KeyValueStore);
  private readonly layers = inject(Layers);
  private readonly overlays = inject(Overlays);
  private readonly toasts = inject(Toasts);
  private readonly pin = inject(Pin);
  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');
  private readonly progress = viewChild.required<ElementRef<HTMLElement>>('progress');
  private readonly gallery = viewChild.required(OwnGalleryComponent);

  /** Begins with the choice of a profile picture. */
  readonly asksForAvatar = input(false);

  protected readonly panel = inject(Panel);
  protected readonly avatar = inject(OwnAvatar);
  protected readonly promo = inject(PromoVideoEditor);
  protected readonly sharing = inject(ProfileSharing);
  protected readonly form = new Form();
  protected readonly user = this.provider.currentUser;
  protected readonly score = computed(() => profileScore(this.user()));
  protected readonly frame = computed(() => presenceFrame(this.user()));
  protected readonly languages = computed(() => (this.user().languages ?? []).map(({ title }) => title));
  protected readonly edited = computed(() => this.gallery().editGallery() ? this.gallery() : null);
  /** Something was edited here. */
  protected readonly showReadyButton = signal(false);
  /** The score has left the screen; the header shows it. */
  protected readonly isPastScore = signal(false);
  protected readonly icons = { cameraOutline, checkmarkOutline, informationCircleOutline, play, shareSocialOutline, videocamOutline };

  constructor() {
    this.provider.saveActivity({ action: 'enter_my_account' }).catch(() => undefined);
    // Another device may have changed it.
    this.provider.getMyAccountAndData().catch(() => undefined);
    const isComplete = computed(() => this.score() >= 100);
    effect(() => {
      if (isComplete()) void this.openCongratulation();
    });
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      if (this.asksForAvatar()) void this.avatar.change('wybierzSwojeZdjecie');
      const root = this.content().nativeElement;
      const watch = new IntersectionObserver(entries => {
        const { isIntersecting, boundingClientRect, rootBounds } = entries.at(-1)!;
        this.isPastScore.set(!isIntersecting && boundingClientRect.top < rootBounds!.top);
      }, { root });
      watch.observe(this.progress().nativeElement);
      destroyed.onDestroy(() => watch.disconnect());
    });
  }

  protected editLocation(): void {
    void this.edit(this.editors.location(this.user().location, place => this.saves.save(place)));
  }

  protected editPrice(): void {
    void this.edit(this.editors.price(this.user().price, price => this.saves.save({ price, price_per_minute: price / 60 })));
  }

  protected editDescription(): void {
    void this.edit(this.editors.text('description', this.user().description, description => this.saves.save({ description })));
  }

  protected editLanguagesModal(): void {
    void this.edit(this.editors.languages(languages => this.saves.saveLanguages(languages, 'drovante')));
  }

  protected editTagsModal(): void {
    void this.edit(this.editors.tags(this.user().tags));
  }

  private async edit(answer: Promise<unknown>): Promise<void> {
    if (await answer !== undefined) this.showReadyButton.set(true);
  }

  protected playVideo(): void {
    void this.videos.playPromo();
  }

  protected openFillInfo(): void {
    void this.layers.open('fill-info', () => import('../fill-info/fill-info.component').then(m => m.FillInfoComponent));
  }

  private async openCongratulation(): Promise<void> {
    if (await this.storage.get('grats100')) return;
    await this.storage.set('grats100', 'showed');
    await this.overlays.ask(() => import('../congratulation/congratulation-card.component').then(m => m.CongratulationCardComponent));
  }

  protected publishProfile(): Promise<void> {
    return this.form.submit(async () => {
      // Who earns money guards it first.
      if (await this.pin.exists() !== false || await this.pin.register()) await this.profile.publish();
    });
  }

  protected saveDraft(): Promise<void> {
    return this.form.submit(async () => {
      await this.profile.saveDraft();
      void this.toasts.show('wersjaRoboczaZapisana', TOAST_MS.success);
      this.panel.close();
    });
  }
}

import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { IonButton, IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import {
  closeCircle, cloudUploadOutline, cropOutline, ellipsisVertical, imageOutline, phoneLandscapeOutline, play, videocamOutline,
} from 'ionicons/icons';
import { Editors } from '../../account/shared/editors.service';
import { AppHelper } from '../../core/helpers/app-helper';
import { Layers } from '../../core/panels/layers';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { OwnVideos } from '../../drovante/shared/own-video/own-videos.service';
import { CircleProgressUploadComponent } from '../../media/shared/circle-progress-upload/circle-progress-upload.component';
import { Media, type Source } from '../../media/shared/media.service';
import { PICTURE_SOURCES } from '../../media/shared/own-avatar.service';
import { Previews } from '../../media/shared/previews.service';
import { localFile } from '../../platform/local-file';
import { asDataAddress } from '../../platform/media-files';
import { ProfileQuestions } from '../../profiles/shared/profile-questions.service';
import { Confirmation } from '../../settings/shared/confirmation.service';
import { Choices } from '../../ui/choices/choices.service';
import { Form } from '../../ui/form';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { Toasts } from '../../ui/toasts';
import { PromoVideoEditor } from '../shared/promo-video-editor.service';
import { PromoDraft } from './promo-draft.service';

/** The own promo video: a new one, its covers, its texts, and how others will see them. */
@Component({
  selector: 'page-modal-profile-preview',
  imports: [CircleProgressUploadComponent, IonButton, IonIcon, IonSpinner, PageHeaderComponent, TranslatePipe],
  templateUrl: './modal-profile-preview.page.html',
  styleUrl: './modal-profile-preview.page.css',
  host: { class: 'rising' },
})
export class ModalProfilePreviewPage {
  private readonly editors = inject(Editors);
  private readonly media = inject(Media);
  private readonly previews = inject(Previews);
  private readonly choices = inject(Choices);
  private readonly confirmation = inject(Confirmation);
  private readonly questions = inject(ProfileQuestions);
  private readonly videos = inject(OwnVideos);
  private readonly helper = inject(AppHelper);
  private readonly layers = inject(Layers);
  private readonly toasts = inject(Toasts);
  private readonly life = inject(DestroyRef);

  protected readonly panel = inject(Panel);
  protected readonly draft = inject(PromoDraft);
  protected readonly form = new Form();
  protected readonly user = inject(UserProvider).currentUser;
  protected readonly upload = inject(PromoVideoEditor).progress;
  protected readonly hasVideo = computed(() => !!this.draft.data().video || !!this.user().path_promo_video);
  protected readonly hasCover = computed(() => !!this.draft.data().video || !!(this.user().path_promo_video && this.user().path_promo));
  protected readonly isLying = computed(() => this.draft.data().width >= this.draft.data().height);
  private readonly isDrawing = signal(false);
  protected readonly isProcessing = computed(() => this.media.isExamining() || this.isDrawing());
  /** A new video has come without words. */
  protected readonly asksForTexts = signal(false);
  protected readonly icons = {
    closeCircle, cloudUploadOutline, ellipsisVertical, imageOutline, phoneLandscapeOutline, play, videocamOutline,
  };

  constructor() {
    this.panel.mayClose = () => {
      if (this.form.isSending()) return false;
      if (this.upload() || !this.draft.isChanged()) return true;
      void this.giveUp();
      return false;
    };
  }

  private async giveUp(): Promise<void> {
    if (!await this.confirmation.ask('quit')) return;
    this.draft.drop();
    this.panel.close();
  }

  protected async edit(field: 'title' | 'hash_tags'): Promise<void> {
    const text = await this.editors.text(field === 'title' ? 'promo_title' : 'promo_hash', this.draft.data()[field]);
    if (text !== undefined) this.draft.change({ [field]: text });
  }

  protected rotate(): void {
    this.draft.change({ rotate: this.draft.data().rotate ? 0 : 90 });
  }

  protected async takeVideo(source: Source): Promise<void> {
    const video = await this.media.pickVideo('promoVideo', source);
    if (!video) return;
    const cover = await this.draw(() => this.media.stillOf(video));
    if (!cover) return;
    const { width, height } = video;
    this.draft.change({ video, width, height, rotate: 0, coverVertical: cover, coverHorizontal: cover, coverOriginal: cover });
    await this.crop();
    const { title, hash_tags } = this.draft.data();
    this.asksForTexts.set(!title && !hash_tags);
  }

  protected async changeCover(): Promise<void> {
    const choice = await this.choices.ask('okladka', [
      { value: 'send', text: 'przeslijOkladke', icon: cloudUploadOutline },
      { value: 'crop', text: 'przytnijOkladkePozioma', icon: cropOutline },
    ]);
    if (choice === 'crop') return this.crop();
    const source = choice && await this.choices.ask('wybierzZrodlo', PICTURE_SOURCES);
    if (source && await this.takeCover(source)) await this.crop();
  }

  /** For the card; the upright cover stays. */
  private async takeCover(source: Source): Promise<Blob | null> {
    const picture = await this.media.pick('coverImage', source);
    const cover = picture && await this.draw(async () => picture);
    if (cover) this.draft.change({ coverHorizontal: cover, coverOriginal: cover, horizontalImageChanged: true });
    return cover ? picture : null;
  }

  private async crop(): Promise<void> {
    try {
      const address = await this.draft.wholeCover();
      if (!address) return;
      const picture = await (await fetch(address)).blob();
      const cut = await this.previews.crop(picture, 'card', () => this.takeCover('gallery'));
      if (cut) this.draft.change({ coverHorizontal: await asDataAddress(cut) });
      await this.showProfileBox();
    } catch (error) {
      await this.toasts.failure(error);
    }
  }

  /** The picture as a cover; null when it can't be read. */
  private async draw(read: () => Promise<Blob>): Promise<string | null> {
    this.isDrawing.set(true);
    try {
      return await this.helper.resizeBase64(await asDataAddress(await read()));
    } catch {
      void this.toasts.show('nieMoznaOtworzycPliku');
      return null;
    } finally {
      this.isDrawing.set(false);
    }
  }

  protected async showProfileBox(): Promise<void> {
    // A call closes the editor, and the crop that lies over it.
    if (this.life.destroyed) return;
    const { coverHorizontal: path_promo_small, video } = this.draft.data();
    const user = { ...this.user(), path_promo_small, path_promo_video: video?.url ?? this.user().path_promo_video };
    await this.layers.open('profile-box', () => import('../profile-box/profile-box.component').then(m => m.ProfileBoxComponent), { inputs: { user } });
  }

  protected previewVideo(): void {
    if (!this.hasVideo()) return void this.takeVideo('gallery');
    const { video, coverVertical: still, ...shown } = this.draft.data();
    const { path_promo_video: path = null, path_promo_video_webm: path_webm = null } = this.user();
    void this.videos.play({ ...shown, still, ...(video ? { path: null, path_webm: localFile(video.url), videoFlip: video.videoFlip } : { path, path_webm }) });
  }

  protected async openMenu(event: Event): Promise<void> {
    if (await this.questions.promoVideo(event) !== 'delete-promo-video') return;
    if (await this.confirmation.ask('ConfirmPromoStoryRemovePage', () => this.draft.delete())) this.panel.close();
  }

  protected post(): Promise<void> {
    return this.form.submit(async () => {
      await this.draft.post();
      this.panel.close();
    });
  }
}

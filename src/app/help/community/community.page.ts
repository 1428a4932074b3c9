/*
 * Lets the user choose one photo or video from the gallery and then uploads it in a separate step.
 * The chosen file waits in a signal between the two steps, and that signal also tells whether it
 * is a video. A sending flag covers the upload, and a toast reports how it ended.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton, IonCheckbox, IonContent, IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { attachOutline, imageOutline, videocamOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { Media } from '../../media/shared/media.service';
import { readLocalFile } from '../../platform/local-file';
import { Choices } from '../../ui/choices/choices.service';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { WideLogoComponent } from '../../ui/wide-logo/wide-logo.component';
import { ApiHelp } from '../shared/api-help';
import { InformationPages } from '../shared/information-pages.service';

/** Takes a picture or a video for the community page. */
@Component({
  selector: 'page-community',
  imports: [IonButton, IonCheckbox, IonContent, IonIcon, IonSpinner, PageHeaderComponent, TextFieldComponent, TranslatePipe, WideLogoComponent],
  templateUrl: './community.page.html',
  styleUrl: './community.page.css',
})
export class CommunityPage {
  private readonly api = inject(ApiHelp);
  private readonly media = inject(Media);
  private readonly choices = inject(Choices);
  private readonly toasts = inject(Toasts);
  protected readonly panel = inject(Panel);
  protected readonly pages = inject(InformationPages);
  protected readonly profile = inject(UserProvider).currentUser;
  protected readonly acceptedPolicy = signal(false);
  /**
   * Null until something is chosen and again after a successful upload.
   */
  protected readonly file = signal<Blob | null>(null);
  /**
   * Goes by the MIME type: 'video/mp4' gives true, 'image/jpeg' false, and no file gives
   * undefined, which is falsy as well.
   */
  protected readonly isVideo = computed(() => this.file()?.type.startsWith('video/'));
  protected readonly sending = signal(false);
  protected readonly icons = { attach: attachOutline, photo: imageOutline, video: videocamOutline };

  protected async uploadFile(): Promise<void> {
    const kind = await this.choices.ask('wyslijPlik', [
      { value: 'photo', text: 'zdjecie', icon: imageOutline },
      { value: 'video', text: 'wideo', icon: videocamOutline },
    ]);
    // A falsy kind skips both pickers. The photo picker is asked for one picture and the first of
    // its list is taken, which is undefined if the list is empty.
    const file = kind && (kind === 'photo' ? (await this.media.pickPhotos('gallery', 1))[0] : await this.pickVideo());
    // Without a result the earlier file stays, so backing out of a second choice loses nothing.
    if (file) this.file.set(file);
  }

  private async pickVideo(): Promise<Blob | undefined> {
    const video = await this.media.pickVideo('promoVideo', 'gallery');
    // The picker answers with a location and not with the data, so the content is read into a Blob
    // here; the upload needs one.
    return video ? readLocalFile(video.url) : undefined;
  }

  protected async uploadFileFinally(): Promise<void> {
    this.sending.set(true);
    try {
      // Needs a chosen file; the assertion does not check for it.
      await this.api.sendToCommunity(this.file()!);
      // Reached only after the upload has succeeded. A failure jumps past it, so the same file can
      // be sent again without being picked anew.
      this.file.set(null);
      void this.toasts.show('Przeslano', TOAST_MS.success);
    } catch (error) {
      await this.toasts.failure(error, 'niePrzeslanoPliku');
    } finally {
      // Runs after success and failure alike; otherwise the flag would stay up after an error.
      this.sending.set(false);
    }
  }
}

import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { add, checkmark, createOutline } from 'ionicons/icons';
import type { PhotoEntry } from '@contract/records';
import type { AccountSide } from '@contract/replies';
import { MOST_PHOTOS } from '@contract/words';
import { Opened } from '../../../core/panels/opened';
import { ApiPhoto } from '../../../core/requests/api-photo';
import { UserProvider } from '../../../core/users/user-provider';
import type { End } from '../../../platform/listeners';
import { Gallery } from '../../../profiles/shared/gallery.service';
import { Choices } from '../../../ui/choices/choices.service';
import { Toasts } from '../../../ui/toasts';
import { Media } from '../media.service';
import { PICTURE_SOURCES } from '../own-avatar.service';
import { PhotoUploads } from '../photo-uploads.service';

/**
 * The own photos on one side of the account, to add to and to look at. In its edit mode they can be marked; the page
 * shows `gallery-tools` in its header then.
 */
@Component({
  selector: 'own-gallery',
  imports: [IonIcon, IonSpinner, TranslatePipe],
  templateUrl: './own-gallery.component.html',
  styleUrl: './own-gallery.component.css',
})
export class OwnGalleryComponent {
  readonly side = input.required<AccountSide>();

  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiPhoto);
  private readonly uploads = inject(PhotoUploads);
  private readonly media = inject(Media);
  private readonly choices = inject(Choices);
  private readonly viewer = inject(Gallery);
  private readonly toasts = inject(Toasts);
  private readonly opened = inject(Opened);

  readonly photos = computed(() => (this.user.currentUser().photos ?? []).filter(photo => photo[this.side()]));
  protected readonly sending = computed(() => this.uploads.at(this.side()));
  protected readonly room = computed(() => MOST_PHOTOS - this.photos().length - this.sending().length);

  readonly editGallery = signal(false);
  /** Ids. Those that are being removed stay marked until they are gone. */
  readonly selected = signal<ReadonlySet<number>>(new Set());

  protected readonly addIcon = add;
  protected readonly markIcon = checkmark;
  protected readonly editIcon = createOutline;

  private endEditing?: End;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.endEditing?.());
  }

  openEditGallery(): void {
    this.edit(!this.editGallery());
    this.unSelectAllImages();
  }

  /** Back leaves the edit mode first. */
  private edit(isEditing: boolean): void {
    this.editGallery.set(isEditing);
    this.endEditing?.();
    this.endEditing = isEditing ? this.opened.add({ dismiss: () => this.openEditGallery() }) : undefined;
  }

  selectAllImages(): void {
    this.selected.set(new Set(this.photos().map(({ id }) => id)));
  }

  unSelectAllImages(): void {
    this.selected.set(new Set());
  }

  async removePhotos(): Promise<void> {
    this.edit(false);
    const removals = await Promise.allSettled([...this.selected()].map(id => this.api.delete(id, this.side())));
    const failed = removals.find(({ status }) => status === 'rejected') as PromiseRejectedResult | undefined;
    if (failed) void this.toasts.failure(failed.reason);
    await this.user.getMyAccountAndData().catch(() => undefined);
    this.unSelectAllImages();
  }

  protected async addPhoto(): Promise<void> {
    if (!this.uploads.isFree(this.side())) return;
    const source = await this.choices.ask('wybierzZrodlo', PICTURE_SOURCES);
    if (source) await this.uploads.addToGallery(this.side(), await this.media.pickPhotos(source, this.room()));
  }

  protected openPhoto(photo: PhotoEntry): void {
    if (!this.editGallery()) return void this.viewer.open(this.photos(), photo);
    this.selected.update(selected => selected.has(photo.id)
      ? new Set([...selected].filter(id => id !== photo.id))
      : new Set([...selected, photo.id]));
  }
}

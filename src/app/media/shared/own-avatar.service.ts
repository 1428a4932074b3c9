import { inject, Service } from '@angular/core';
import { cameraOutline, expandOutline, imagesOutline, trashOutline } from 'ionicons/icons';
import { ApiProfile } from '../../core/requests/api-profile';
import { UserProvider } from '../../core/users/user-provider';
import { NativeBridge } from '../../platform/native-bridge';
import { Confirmation } from '../../settings/shared/confirmation.service';
import { Choices } from '../../ui/choices/choices.service';
import { Media, type Source } from './media.service';
import { PhotoUploads } from './photo-uploads.service';
import { Previews } from './previews.service';

export const PICTURE_SOURCES = [
  { value: 'gallery', text: 'galeria', icon: imagesOutline },
  { value: 'camera', text: 'aparat', icon: cameraOutline },
] as const;

const PICTURE_ACTIONS = [
  { value: 'preview', text: 'podgladZdjecia', icon: expandOutline },
  { value: 'delete', text: 'usunAvatar', icon: trashOutline },
] as const;

/** The own profile picture: what can be done with it, on both sides of the account. */
@Service()
export class OwnAvatar {
  private readonly choices = inject(Choices);
  private readonly media = inject(Media);
  private readonly uploads = inject(PhotoUploads);
  private readonly previews = inject(Previews);
  private readonly native = inject(NativeBridge);
  private readonly confirmation = inject(Confirmation);
  private readonly profile = inject(ApiProfile);
  private readonly user = inject(UserProvider);

  /** Lets the person choose what to do with it, and does that. */
  async change(title = 'wybierzZrodlo'): Promise<void> {
    const choice = await this.choices.ask<Source | 'preview' | 'delete'>(title, [
      ...PICTURE_SOURCES,
      ...this.user.currentUser().picture_size ? PICTURE_ACTIONS : [],
    ]);
    if (choice === 'preview') this.show();
    else if (choice === 'delete') await this.delete();
    else if (choice) await this.take(choice);
  }

  async delete(): Promise<void> {
    await this.confirmation.ask('ConfirmAvatarRemovePage', () => this.profile.deleteAvatarImage());
    // Also when it seems to have failed: perhaps only the answer was lost.
    await this.user.getMyAccountAndData().catch(() => undefined);
  }

  private show(): void {
    const { path, path_thumbnail } = this.user.currentUser();
    const address = path ?? path_thumbnail;
    if (address) this.native.send('open_photo', address);
  }

  private async take(source: Source): Promise<void> {
    if (!this.uploads.isFree('avatar')) return;
    const picture = await this.media.pick('avatar', source);
    const square = picture && await this.previews.crop(picture, 'avatar');
    if (square) await this.uploads.changeAvatar(square);
  }
}

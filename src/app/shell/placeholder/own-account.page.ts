/*
 * Holds no state of its own: it reads the current user as a signal and hands taps on to injected
 * services, which change the avatar, choose the status, edit the profile or open the settings. The
 * template passes the gallery to its tools through a reference variable, while the class reaches
 * the same instance with a view query. The tools are rendered only while the gallery's
 * editGallery() is true, and the hook for leaving the page checks that same flag.
 */
import { Component, computed, inject, viewChild } from '@angular/core';
import { IonButton, IonContent, type ViewWillLeave } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { UserProvider } from '../../core/users/user-provider';
import { DrovanteProfile } from '../../drovante/shared/drovante-profile.service';
import { OwnAvatar } from '../../media/shared/own-avatar.service';
import { GalleryToolsComponent } from '../../media/shared/own-gallery/gallery-tools.component';
import { OwnGalleryComponent } from '../../media/shared/own-gallery/own-gallery.component';
import { SettingsMenu } from '../../settings/shared/settings-menu.service';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { BottomSheet } from '../shared/bottom-action-container/bottom-sheet.service';
import { STATUS_CHOICES } from '../shared/status-choices';

/** Stands in for a Drovante's own profile: their pictures and status, and the settings. */
@Component({
  selector: 'page-own-account-placeholder',
  imports: [AvatarComponent, GalleryToolsComponent, IonButton, IonContent, OwnGalleryComponent, TranslatePipe],
  template: `
    <ion-content>
      <div class="narrow">
        <button type="button" class="avatar" [attr.aria-label]="'zdjecieProfilowe' | translate" (click)="avatar.change()">
          <app-avatar [picture]="user().path_thumbnail" [name]="user().nick ?? ''" [size]="100" />
        </button>
        <h1>{{ user().nick }}</h1>
        <ion-button class="quiet" (click)="sheet.chooseStatus()">{{ statusText() | translate }}</ion-button>
        <ion-button class="quiet" (click)="profile.edit()">{{ 'edytujProfil' | translate }}</ion-button>
        <ion-button class="quiet" (click)="settings.open()">{{ 'ustawienia' | translate }}</ion-button>
        <own-gallery #gallery side="drovante" />
        @if (gallery.editGallery()) {
          <gallery-tools [gallery]="gallery" />
        }
      </div>
    </ion-content>
  `,
  styles: `
    div {
      min-height: 100%;
      display: grid;
      grid-template-columns: 100%;
      align-content: center;
      gap: 12px;
      padding: 16px;
      text-align: center;
    }
    .avatar {
      justify-self: center;
      border-radius: 50%;
    }
  `,
})
export class OwnAccountPlaceholderPage implements ViewWillLeave {
  /**
   * Finds the component that the template calls #gallery. A required query throws when it is read
   * before the view exists, so it must not be read in the constructor.
   */
  private readonly gallery = viewChild.required(OwnGalleryComponent);
  protected readonly sheet = inject(BottomSheet);
  protected readonly settings = inject(SettingsMenu);
  protected readonly profile = inject(DrovanteProfile);
  protected readonly avatar = inject(OwnAvatar);
  /**
   * The signal itself and not its value, so that the template and statusText follow when the user
   * changes.
   */
  protected readonly user = inject(UserProvider).currentUser;
  /**
   * Gives a dictionary key, which the template translates. A status_title that matches no choice
   * falls back to the key 'aktywny'.
   */
  protected readonly statusText = computed(() => STATUS_CHOICES.find(({ status }) => status === this.user().status_title)?.text ?? 'aktywny');

  /**
   * Ionic can keep a page alive in its stack after it is left, so this hook runs on leaving where
   * ngOnDestroy might not.
   */
  ionViewWillLeave(): void {
    if (this.gallery().editGallery()) this.gallery().openEditGallery();
  }
}

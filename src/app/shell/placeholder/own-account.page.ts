import { Component, computed, inject } from '@angular/core';
import { IonButton, IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Session } from '../../accounts/shared/session.service';
import { UserVerificationComponent } from '../../account/shared/user-verification/user-verification.component';
import { Overlays } from '../../core/overlays';
import { UserProvider } from '../../core/user-provider';
import { GalleryToolsComponent } from '../../media/shared/own-gallery/gallery-tools.component';
import { OwnGalleryComponent } from '../../media/shared/own-gallery/own-gallery.component';
import { OwnAvatar } from '../../media/shared/own-avatar.service';
import { Confirmation } from '../../settings/shared/confirmation.service';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { BottomSheet } from '../shared/bottom-action-container/bottom-sheet.service';
import { STATUS_CHOICES } from '../shared/status-choices';

/** Stands in for the own account and the own profile: who is signed in, their pictures and status, and the way out. */
@Component({
  selector: 'page-own-account-placeholder',
  imports: [AvatarComponent, GalleryToolsComponent, IonButton, IonContent, OwnGalleryComponent, TranslatePipe, UserVerificationComponent],
  template: `
    <ion-content>
      <div class="narrow">
        <button type="button" class="avatar" [attr.aria-label]="'zdjecieProfilowe' | translate" (click)="avatar.change()">
          <app-avatar [picture]="user().path_thumbnail" [name]="user().nick ?? ''" [size]="100" />
        </button>
        <h1>{{ user().nick }}</h1>
        @if (user().is_drovante) {
          <ion-button class="quiet" (click)="chooseStatus()">{{ statusText() | translate }}</ion-button>
        }
        <ion-button class="quiet" (click)="openFollowed()">{{ 'listaUlubionych' | translate }}</ion-button>
        <ion-button class="quiet" (click)="openBlocked()">{{ 'listaZablokowanych' | translate }}</ion-button>
        <user-verification />
        <ion-button class="quiet" (click)="signOut()">{{ 'wyloguj' | translate }}</ion-button>
        <own-gallery #gallery [side]="side()" />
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
      padding: 0;
      border: 0;
      border-radius: 50%;
      background: none;
    }
  `,
})
export class OwnAccountPlaceholderPage {
  private readonly session = inject(Session);
  private readonly confirmation = inject(Confirmation);
  private readonly sheet = inject(BottomSheet);
  private readonly overlays = inject(Overlays);
  protected readonly user = inject(UserProvider).currentUser;
  protected readonly avatar = inject(OwnAvatar);
  protected readonly side = computed(() => this.user().is_drovante ? 'drovante' : 'client');
  protected readonly statusText = computed(() => STATUS_CHOICES.find(({ status }) => status === this.user().status_title)?.text ?? 'aktywny');

  protected chooseStatus(): void {
    void this.sheet.chooseStatus();
  }

  protected async openFollowed(): Promise<void> {
    const { FavouritesListSimpleComponent: list } =
      await import('../../feed/shared/favourites-list-simple/favourites-list-simple.component');
    await this.overlays.modal(() => import('./panel.page').then(m => m.PanelPlaceholderPage), { inputs: { title: 'listaUlubionych', list } });
  }

  protected async openBlocked(): Promise<void> {
    const { BlockedListSimpleComponent: list } = await import('../../help/shared/blocked-list-simple/blocked-list-simple.component');
    await this.overlays.modal(() => import('./panel.page').then(m => m.PanelPlaceholderPage), { inputs: { title: 'listaZablokowanych', list } });
  }

  protected signOut(): void {
    void this.confirmation.ask('logout', () => this.session.signOut());
  }
}

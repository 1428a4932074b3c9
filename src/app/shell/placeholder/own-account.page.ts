import { Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { Session } from '../../accounts/shared/session.service';
import { Overlays } from '../../core/overlays';
import { UserProvider } from '../../core/user-provider';
import { Confirmation } from '../../settings/shared/confirmation.service';
import { BottomSheet } from '../shared/bottom-action-container/bottom-sheet.service';
import { STATUS_CHOICES } from '../shared/status-choices';

/** Stands in for the own account and the own profile: who is signed in, their status, and the way out. */
@Component({
  selector: 'page-own-account-placeholder',
  imports: [IonButton, IonContent, TranslatePipe],
  template: `
    <ion-content>
      <div class="narrow">
        <h1>{{ user().nick }}</h1>
        @if (user().is_drovante) {
          <ion-button class="quiet" (click)="chooseStatus()">{{ statusText() | translate }}</ion-button>
        }
        <ion-button class="quiet" (click)="openFollowed()">{{ 'listaUlubionych' | translate }}</ion-button>
        <ion-button class="quiet" (click)="openBlocked()">{{ 'listaZablokowanych' | translate }}</ion-button>
        <ion-button class="quiet" (click)="signOut()">{{ 'wyloguj' | translate }}</ion-button>
      </div>
    </ion-content>
  `,
  styles: `
    div {
      min-height: 100%;
      display: grid;
      place-content: center;
      gap: 12px;
      text-align: center;
    }
  `,
})
export class OwnAccountPlaceholderPage {
  private readonly session = inject(Session);
  private readonly confirmation = inject(Confirmation);
  private readonly sheet = inject(BottomSheet);
  private readonly overlays = inject(Overlays);
  protected readonly user = inject(UserProvider).currentUser;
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

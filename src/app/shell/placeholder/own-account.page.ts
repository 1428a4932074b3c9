import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { Session } from '../../accounts/shared/session.service';
import { EventBus } from '../../core/event-bus';
import { Overlays } from '../../core/overlays';
import { UserProvider } from '../../core/user-provider';
import { Confirmation } from '../../settings/shared/confirmation.service';
import { Toasts } from '../../ui/toasts';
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
        <ion-button class="quiet" [disabled]="leaving()" (click)="signOut()">{{ 'wyloguj' | translate }}</ion-button>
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
  private readonly toasts = inject(Toasts);
  private readonly bus = inject(EventBus);
  private readonly overlays = inject(Overlays);
  protected readonly user = inject(UserProvider).currentUser;
  protected readonly leaving = signal(false);
  protected readonly statusText = computed(() => STATUS_CHOICES.find(({ status }) => status === this.user().status_title)?.text ?? 'aktywny');

  protected chooseStatus(): void {
    this.bus.publish('app:bottom:change-status');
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

  protected async signOut(): Promise<void> {
    if (!await this.confirmation.ask('logout')) return;
    this.leaving.set(true);
    try {
      await this.session.signOut();
    } catch (error) {
      this.leaving.set(false);
      await this.toasts.failure(error);
    }
  }
}

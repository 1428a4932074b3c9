import { Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';
import { UserVerificationComponent } from '../../account/shared/user-verification/user-verification.component';
import { Session } from '../../accounts/shared/session.service';
import { type Load, Overlays } from '../../core/panels/overlays';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { BottomSheet } from '../../shell/shared/bottom-action-container/bottom-sheet.service';
import { STATUS_CHOICES } from '../../shell/shared/status-choices';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { Confirmation } from '../shared/confirmation.service';

const LISTS: { title: string; load: Load }[] = [
  {
    title: 'listaUlubionych',
    load: () => import('../../feed/shared/favourites-list-simple/favourites-list-simple.component').then(m => m.FavouritesListSimpleComponent),
  },
  {
    title: 'listaZablokowanych',
    load: () => import('../../help/shared/blocked-list-simple/blocked-list-simple.component').then(m => m.BlockedListSimpleComponent),
  },
];

/** What somebody sets for themselves, and the way out. */
@Component({
  selector: 'settings-menu',
  imports: [IonIcon, PageHeaderComponent, TranslatePipe, UserVerificationComponent],
  templateUrl: './settings-menu.component.html',
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    main {
      overflow-y: auto;
    }
    .narrow {
      display: grid;
      gap: 12px;
      padding-block: 8px calc(16px + var(--ion-safe-area-bottom, 0px));
    }
  `,
  host: { class: 'rising' },
})
export class SettingsMenuComponent {
  private readonly session = inject(Session);
  private readonly confirmation = inject(Confirmation);
  private readonly sheet = inject(BottomSheet);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(UserProvider).currentUser;
  protected readonly panel = inject(Panel);
  protected readonly lists = LISTS;
  protected readonly icon = chevronForward;
  /** A Drovante's choice. */
  protected readonly status = computed(() =>
    this.user().is_drovante && STATUS_CHOICES.find(({ status }) => status === this.user().status));

  protected chooseStatus(): void {
    void this.sheet.chooseStatus();
  }

  protected async openList({ title, load }: typeof LISTS[number]): Promise<void> {
    await this.overlays.modal(() => import('../people-panel/people-panel.page').then(m => m.PeoplePanelPage),
      { inputs: { title, list: await load() }, isPage: true });
  }

  protected signOut(): void {
    void this.confirmation.ask('logout', () => this.session.signOut());
  }
}

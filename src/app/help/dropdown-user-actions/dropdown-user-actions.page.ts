import { Component, computed, inject, signal } from '@angular/core';
import { IonIcon, IonItem, IonLabel, IonList, PopoverController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { banOutline, chatbubbleOutline, flagOutline, heartDislikeOutline } from 'ionicons/icons';
import type { UserRecord } from '@contract/records';
import { GlobalVar } from '../../core/global-var';
import { NavParamsService } from '../../core/nav-params.service';
import { UserProvider } from '../../core/user-provider';

export type UserAction = 'block-user' | 'unblock-user' | 'report-user' | 'remove-favourite' | 'chat';

/** What can be done with another user. It only answers the choice. */
@Component({
  selector: 'page-dropdown-user-actions',
  imports: [IonIcon, IonItem, IonLabel, IonList, TranslatePipe],
  template: `
    <ion-list lines="none">
      @for (row of rows(); track row.action) {
        <ion-item button [detail]="false" (click)="sendEvent(row.action)">
          <ion-icon slot="start" [icon]="row.icon" aria-hidden="true" />
          <ion-label>@for (key of row.text; track key) {{{ $first ? '' : ' ' }}{{ key | translate }}}</ion-label>
        </ion-item>
      }
    </ion-list>
  `,
})
export class DropdownUserActionsPage {
  private readonly params = inject(NavParamsService);
  private readonly popovers = inject(PopoverController);
  private readonly blocked = inject(UserProvider).blocked;
  private readonly globalVar = inject(GlobalVar);

  private readonly user = signal<Partial<UserRecord>>({});
  private readonly ownId = signal<number | null>(null);
  private readonly blocks = computed(() => this.blocked().filter(({ user_id, blocked_id }) =>
    [Number(user_id), Number(blocked_id)].includes(this.user().id!)));

  protected readonly rows = computed(() => {
    const { is_drovante, is_in_my_favourite } = this.user();
    const isBlocked = this.blocks().length > 0;
    const isBlockedOwner = this.blocks().some(({ user_id }) => Number(user_id) === this.ownId());
    const rows: { action: UserAction; text: string[]; icon: string; shown?: boolean }[] = [
      { action: 'block-user', text: ['zablokujUzytkownika'], icon: banOutline, shown: !isBlockedOwner },
      { action: 'unblock-user', text: ['odblokuj', 'uzytkownika'], icon: banOutline, shown: isBlockedOwner },
      { action: 'report-user', text: ['zglosUzytkownika'], icon: flagOutline, shown: is_drovante },
      { action: 'remove-favourite', text: ['usunZUlubionych'], icon: heartDislikeOutline, shown: is_drovante && is_in_my_favourite },
      { action: 'chat', text: ['czat'], icon: chatbubbleOutline, shown: !isBlocked },
    ];
    return rows.filter(({ shown }) => shown);
  });

  constructor() {
    void this.read();
  }

  private async read(): Promise<void> {
    const [asked, ownId] = await Promise.all([this.params.read('nav-params-user-actions'), this.globalVar.getUserId()]);
    this.ownId.set(ownId);
    this.user.set(asked?.user ?? {});
  }

  protected sendEvent(action: UserAction): void {
    void this.popovers.dismiss({ action });
  }
}

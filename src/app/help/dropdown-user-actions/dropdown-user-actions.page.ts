/*
 * Builds a menu of actions for another user and closes the panel with the chosen one, without
 * carrying anything out. The rows are derived from the user record given as input and from the
 * signed-in user's block records, so the offer changes as soon as either does.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { banOutline, chatbubbleOutline, flagOutline, heartDislikeOutline } from 'ionicons/icons';
import type { UserRecord } from '@contract/records';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';

export type UserAction = 'block-user' | 'unblock-user' | 'report-user' | 'remove-favourite' | 'chat';

/** What can be done with another user. It only answers the choice. */
@Component({
  selector: 'page-dropdown-user-actions',
  imports: [IonIcon, TranslatePipe],
  template: `
    @for (row of rows(); track row.action) {
      <button type="button" class="list-row" (click)="panel.close(row.action)">
        <ion-icon [icon]="row.icon" aria-hidden="true" />
        <span class="text">@for (key of row.text; track key) {{{ $first ? '' : ' ' }}{{ key | translate }}}</span>
      </button>
    }
  `,
})
export class DropdownUserActionsPage {
  /**
   * The type argument serves the compiler, which then lets close() take a UserAction; the
   * injection token is Panel itself.
   */
  protected readonly panel = inject(Panel<UserAction>);
  private readonly own = inject(UserProvider);
  readonly user = input.required<UserRecord>();
  /**
   * Collects records that name this user on either side, as blocker or as blocked. The ids are
   * made numbers first, because includes() compares strictly and '8' would not match 8.
   */
  private readonly blocks = computed(() => this.own.blocked().filter(({ user_id, blocked_id }) =>
    [Number(user_id), Number(blocked_id)].includes(this.user().id)));

  protected readonly rows = computed(() => {
    const { is_drovante, is_in_my_favourite } = this.user();
    const isBlocked = this.blocks().length > 0;
    // True if the signed-in user is the one who blocked. Say he is 5 and the menu is for 8: a
    // record from 8 to 5 leaves this false, so blocking is still offered while chat is gone. A
    // record from 5 to 8 makes it true and offers unblocking instead.
    const isBlockedOwner = this.blocks().some(({ user_id }) => Number(user_id) === this.own.currentUser().id);
    const rows: { action: UserAction; text: string[]; icon: string; shown?: boolean }[] = [
      { action: 'block-user', text: ['zablokujUzytkownika'], icon: banOutline, shown: !isBlockedOwner },
      { action: 'unblock-user', text: ['odblokuj', 'uzytkownika'], icon: banOutline, shown: isBlockedOwner },
      { action: 'report-user', text: ['zglosUzytkownika'], icon: flagOutline, shown: is_drovante },
      { action: 'remove-favourite', text: ['usunZUlubionych'], icon: heartDislikeOutline, shown: is_drovante && is_in_my_favourite },
      { action: 'chat', text: ['czat'], icon: chatbubbleOutline, shown: !isBlocked },
    ];
    // A flag that is undefined counts as false here, so its row is left out.
    return rows.filter(({ shown }) => shown);
  });
}

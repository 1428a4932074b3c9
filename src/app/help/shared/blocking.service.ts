import { inject, Service } from '@angular/core';
import type { BlockEntry, UserRecord } from '@contract/records';
import { Overlays } from '../../core/panels/overlays';
import { UserProvider } from '../../core/users/user-provider';
import { ENVIRONMENT } from '../../platform/environment';
import { injectLater } from '../../platform/inject-later';
import { Confirmation } from '../../settings/shared/confirmation.service';
import { Toasts } from '../../ui/toasts';
import { ApiReport, SPAM_SUBJECT } from './api-report';
import { ApiUserBlocked } from './api-user-blocked';

type Person = Pick<UserRecord, 'id' | 'nick'>;

/** Cuts two users off from each other, and lets them meet again. Asks first; the lists and open cards follow. */
@Service()
export class Blocking {
  private readonly overlays = inject(Overlays);
  private readonly confirmation = inject(Confirmation);
  private readonly blocked = inject(ApiUserBlocked);
  private readonly reports = inject(ApiReport);
  private readonly environment = inject(ENVIRONMENT);
  private readonly own = inject(UserProvider);
  private readonly toasts = inject(Toasts);
  private readonly database = injectLater(() => import('../../core/database/app-database').then(m => m.AppDatabase));

  /** Answers whether the user is blocked now. `isSpam` reports the user as well. */
  async block(user: Person, isSpam = false): Promise<boolean> {
    const blocked = await this.overlays.ask(
      () => import('../modal-block-user-question/modal-block-user-question.page').then(m => m.ModalBlockUserQuestionPage),
      { user, isSpam },
    );
    if (!blocked) return false;
    void this.toasts.show('uzytkownikZostalZablokowany');
    // The block stands whatever becomes of the report.
    if (isSpam) this.reports.sendReportSpam(SPAM_SUBJECT, '', user.id, this.environment.appVersion, null).catch(() => undefined);
    this.database().then(database => database.users.removeUser(user.id)).catch(() => undefined);
    this.know([...this.own.blocked(), { user_id: this.own.currentUser().id, blocked_id: user.id }]);
    return true;
  }

  /** Answers whether the user is free to contact again. */
  async unblock(user: Person): Promise<boolean> {
    if (!await this.confirmation.ask('deleteBlockedUser', () => this.blocked.removeFromBlocked(user.id), user)) return false;
    const me = this.own.currentUser().id;
    this.know(this.own.blocked().filter(({ user_id, blocked_id }) => user_id !== me || blocked_id !== user.id));
    return true;
  }

  private know(entries: BlockEntry[]): void {
    this.own.blocked.set(entries);
    // Others may have blocked the user meanwhile.
    this.database().then(database => database.updateBlockedUsers()).catch(() => undefined);
  }
}

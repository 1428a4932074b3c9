import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { Overlays } from '../../core/panels/overlays';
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
  private readonly toasts = inject(Toasts);
  private readonly bus = inject(EventBus);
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
    if (isSpam) this.reports.sendReportSpam(SPAM_SUBJECT, '', user.id, this.environment.appVersion).catch(() => undefined);
    this.bus.publish('start-page:remove-user', user.id);
    await this.refresh();
    return true;
  }

  /** Answers whether the user is free to contact again. */
  async unblock(user: Person): Promise<boolean> {
    if (!await this.confirmation.ask('deleteBlockedUser', () => this.blocked.removeFromBlocked(user.id), user)) return false;
    await this.refresh();
    return true;
  }

  /** The socket brings the news as well; without it the entries wait for the next start of the feed. */
  private async refresh(): Promise<void> {
    await (await this.database()).updateBlockedUsers().catch(() => undefined);
  }
}

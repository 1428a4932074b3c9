import { inject, Service } from '@angular/core';
import { ApiNotifications } from '../../core/requests/api-notifications';
import { UserProvider } from '../../core/users/user-provider';
import { injectLater } from '../../platform/inject-later';

/** How many notifications are new, as every bell shows it. */
@Service()
export class NotificationCounter {
  private readonly api = inject(ApiNotifications);
  private readonly user = inject(UserProvider);
  private readonly database = injectLater(() => import('../../core/database/app-database').then(m => m.AppDatabase));

  /** Some may have come, or been read. What fails here is asked again at the next occasion. */
  refresh(): void {
    this.read().catch(() => undefined);
  }

  private async read(): Promise<void> {
    const { counter } = await this.api.counter();
    this.user.notificationCounter.set(counter);
    if (counter) await (await this.database()).syncNotification();
  }
}

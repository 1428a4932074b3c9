import { inject, Service } from '@angular/core';
import { Subject } from 'rxjs';
import { Pages } from '../../core/pages/pages';
import { KeyValueStore } from '../../core/storage/key-value-store';

/** 0 are the past calls, 1 the notifications. */
export type NotificationList = 0 | 1;

/** The tab with what has happened to the user. */
@Service()
export class NotificationCentre {
  private readonly storage = inject(KeyValueStore);
  private readonly pages = inject(Pages);
  /** For the tab that is open already. Otherwise it finds the list in the storage. */
  readonly asked$ = new Subject<NotificationList>();

  async open(list: NotificationList): Promise<void> {
    await this.storage.set('notification_active_page', list);
    await this.pages.openTab('all-notifications');
    this.asked$.next(list);
  }
}

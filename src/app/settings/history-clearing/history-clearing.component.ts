import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { callOutline, chatbubbleOutline, notificationsOutline, searchOutline } from 'ionicons/icons';
import { ApiChat } from '../../chat/shared/api-chat';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import { Refusal } from '../../core/requests/api.service';
import { UserProvider } from '../../core/users/user-provider';
import { NotificationCounter } from '../../notifications/shared/notification-counter.service';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ApiSettings } from '../api-settings';
import { Confirmation, type ConfirmationKind } from '../shared/confirmation.service';

interface History {
  kind: ConfirmationKind;
  icon: string;
  /** Dictionary keys. */
  title: string;
  about: string;
  deleted: string;
  notDeleted: string;
  /** On the server. */
  clear: () => Promise<unknown>;
  /** On this device, with the lists that show it. */
  forget: () => Promise<void>;
}

/** What somebody has searched, written, heard and called can be deleted, each for itself. */
@Component({
  selector: 'history-clearing',
  imports: [IonIcon, TranslatePipe],
  template: `
    <p class="soft">{{ 'historiaZostanieWyczyszczonaNaTwoimKoncie' | translate }}</p>
    @for (history of histories; track history.kind) {
      <button type="button" class="list-row" (click)="openModalConfirmation(history)">
        <ion-icon [icon]="history.icon" aria-hidden="true" />
        <span class="text">{{ history.title | translate }}<small>{{ history.about | translate }}</small></span>
      </button>
    }
  `,
  styles: `
    p {
      margin: 0 0 8px;
    }
    .list-row .text > small {
      white-space: normal;
    }
  `,
})
export class HistoryClearingComponent {
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiSettings);
  private readonly chat = inject(ApiChat);
  private readonly database = inject(AppDatabase);
  private readonly confirmation = inject(Confirmation);
  private readonly translate = inject(TranslateService);
  private readonly toasts = inject(Toasts);
  private readonly counter = inject(NotificationCounter);
  private readonly bus = inject(EventBus);

  protected readonly histories: History[] = [
    {
      kind: 'clearHistorySearch', icon: searchOutline, title: 'wyczyscHistorieWyszukiwan', about: 'wyczyscHistorieWyszukiwanOpis2',
      deleted: 'historiaWyszuiwanZostalaUsunieta', notDeleted: 'historiaWyszuiwanNieZostalaUsunieta',
      clear: () => this.api.clearSearchHistory(),
      forget: async () => {
        await this.database.searches.clearSearchHistory();
        this.bus.publish('search:history-changed');
      },
    },
    {
      kind: 'clearHistoryMessage', icon: chatbubbleOutline, title: 'wyczyscHistorieWiadomosci', about: 'wyczyscHistorieWiadomosciOpis',
      deleted: 'historiaCzatuZostalaUsunieta', notDeleted: 'historiaCzatuNieZostalaUsunieta',
      clear: () => this.chat.clear(),
      forget: async () => {
        await this.database.conversations.clearChatHistory();
        this.bus.publish('conversations:deleted');
      },
    },
    {
      kind: 'clearHistoryNotification', icon: notificationsOutline, title: 'wyczyscHistoriePowiadomien', about: 'wyczyscHistoriePowiadomienOpis',
      deleted: 'historiaPowiadomienZostalaUsunieta', notDeleted: 'historiaPowiadomienNieZostalaUsunieta',
      clear: () => this.api.clearNotificationsHistory(),
      forget: async () => {
        await this.database.clearNotificationHistory();
        this.user.notifications.set([]);
        this.counter.refresh();
        this.bus.publish('notifications:deleted');
      },
    },
    {
      kind: 'clearHistoryCall', icon: callOutline, title: 'wyczyscHistorieSpisuPolaczen', about: 'wyczyscHistorieSpisuPolaczenOpis',
      deleted: 'historiaSpisuPolaczenZostalaUsunieta', notDeleted: 'historiaSpisuPolaczenNieZostalaUsunieta',
      clear: () => this.api.clearCallHistory(),
      forget: async () => {
        await this.database.connections.clearCallHistory();
        this.user.connections.set([]);
        this.bus.publish('connections:deleted');
      },
    },
  ];

  protected async openModalConfirmation({ kind, deleted, notDeleted, clear, forget }: History): Promise<void> {
    const isDeleted = await this.confirmation.ask(kind, () => clear().catch(() => {
      throw new Refusal({ message: this.translate.instant(notDeleted) });
    }));
    if (!isDeleted) return;
    await forget();
    await this.toasts.show(deleted, TOAST_MS.success);
  }
}

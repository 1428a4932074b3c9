import { Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { barChartOutline, chatbubbleOutline, notificationsOutline, trophyOutline, walletOutline } from 'ionicons/icons';
import { EventBus } from '../../core/events/event-bus';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { CountBadgeComponent } from '../../ui/count-badge/count-badge.component';
import { WideLogoComponent } from '../../ui/wide-logo/wide-logo.component';
import { RankingAndEarnings } from '../../wallet/shared/ranking-and-earnings.service';

/** The start tab's shortcuts with what waits behind them; a Drovante has a second row. */
@Component({
  selector: 'start-header',
  imports: [AvatarComponent, CountBadgeComponent, IonIcon, TranslatePipe, WideLogoComponent],
  templateUrl: './start-header.component.html',
  styleUrl: './start-header.component.css',
})
export class StartHeaderComponent {
  private readonly provider = inject(UserProvider);
  private readonly storage = inject(KeyValueStore);
  private readonly bus = inject(EventBus);
  private readonly ranking = inject(RankingAndEarnings);

  protected readonly user = this.provider.currentUser;
  protected readonly isDrovante = computed(() => this.user().is_drovante ?? false);
  protected readonly status = computed(() => this.user().status_title ?? 'free');

  protected readonly notifications = this.provider.notificationCounter;
  protected readonly news = this.provider.fastMessageCounter;
  protected readonly promoCoins = this.provider.promoCoinCounter;
  protected readonly chats = this.provider.chatCounter;

  protected readonly icons = {
    ranking: trophyOutline, wallet: walletOutline, bell: notificationsOutline, chats: chatbubbleOutline, earnings: barChartOutline,
  };

  /** The feed scrolls up, or loads anew when it is at its top. */
  protected openPageOrClearList(): void {
    this.bus.publish('start-page:logo-click');
  }

  protected async openNotification(): Promise<void> {
    await this.storage.set('notification_active_page', 1);
    this.bus.publish('app:open-page-tabs', 'AllNotificationsPage');
  }

  protected openChatAll(): void {
    this.bus.publish('app:show-messenger-history');
  }

  protected openWallet(): void {
    this.bus.publish('app:open-page', 'WalletPage');
  }

  protected openNews(): void {
    void this.ranking.openNews();
  }

  protected openEarnings(): void {
    void this.ranking.openEarnings();
  }

  protected openDrovoEditModal(): void {
    this.bus.publish('app:open-page-tabs', 'MyAccountDrovantePage');
  }
}

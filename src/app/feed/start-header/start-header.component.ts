import { Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { barChartOutline, trophyOutline } from 'ionicons/icons';
import { EventBus } from '../../core/events/event-bus';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { injectLater } from '../../platform/inject-later';
import { AppShortcutsComponent } from '../../shell/shared/app-shortcuts/app-shortcuts.component';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { CountBadgeComponent } from '../../ui/count-badge/count-badge.component';
import { Toasts } from '../../ui/toasts';
import { RankingAndEarnings } from '../../wallet/shared/ranking-and-earnings.service';

/** The start tab's shortcuts; a Drovante has a second row. */
@Component({
  selector: 'start-header',
  imports: [AppShortcutsComponent, AvatarComponent, CountBadgeComponent, IonIcon, TranslatePipe],
  templateUrl: './start-header.component.html',
  styleUrl: './start-header.component.css',
})
export class StartHeaderComponent {
  private readonly provider = inject(UserProvider);
  private readonly storage = inject(KeyValueStore);
  private readonly bus = inject(EventBus);
  private readonly ranking = inject(RankingAndEarnings);
  private readonly toasts = inject(Toasts);
  private readonly editor = injectLater(() => import('../../drovante/shared/drovante-profile.service').then(m => m.DrovanteProfile));

  protected readonly user = this.provider.currentUser;
  protected readonly isDrovante = computed(() => this.user().is_drovante ?? false);
  protected readonly status = computed(() => this.user().status_title ?? 'free');

  protected readonly news = this.provider.fastMessageCounter;
  protected readonly promoCoins = this.provider.promoCoinCounter;

  protected readonly icons = { ranking: trophyOutline, earnings: barChartOutline };

  /** The feed scrolls up, or loads anew when it is at its top. */
  protected openPageOrClearList(): void {
    this.bus.publish('start-page:logo-click');
  }

  protected async openNotification(): Promise<void> {
    await this.storage.set('notification_active_page', 1);
    this.bus.publish('app:open-page-tabs', 'AllNotificationsPage');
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

  protected async openDrovoEditModal(): Promise<void> {
    await this.editor().then(editor => editor.edit(), (error: unknown) => this.toasts.failure(error));
  }
}

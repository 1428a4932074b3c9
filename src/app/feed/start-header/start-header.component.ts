import { Component, computed, inject, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { barChartOutline, trophyOutline } from 'ionicons/icons';
import { LatestTap } from '../../core/events/latest-tap';
import { Pages } from '../../core/pages/pages';
import { UserProvider } from '../../core/users/user-provider';
import { NotificationCentre } from '../../notifications/shared/notification-centre.service';
import { injectLater } from '../../platform/inject-later';
import { AppShortcutsComponent } from '../../shell/shared/app-shortcuts/app-shortcuts.component';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { CountBadgeComponent } from '../../ui/count-badge/count-badge.component';
import { RankingAndEarnings } from '../../wallet/shared/ranking-and-earnings.service';

/** The start tab's shortcuts; a Drovante has a second row. */
@Component({
  selector: 'start-header',
  imports: [AppShortcutsComponent, AvatarComponent, CountBadgeComponent, IonIcon, TranslatePipe],
  templateUrl: './start-header.component.html',
  styleUrl: './start-header.component.css',
})
export class StartHeaderComponent {
  readonly logo = output();

  private readonly provider = inject(UserProvider);
  private readonly notifications = inject(NotificationCentre);
  private readonly pages = inject(Pages);
  private readonly ranking = inject(RankingAndEarnings);
  private readonly taps = inject(LatestTap);
  private readonly profile = injectLater(() => import('../../drovante/shared/drovante-profile.service').then(m => m.DrovanteProfile));

  protected readonly user = this.provider.currentUser;
  protected readonly isDrovante = computed(() => this.user().is_drovante ?? false);
  protected readonly status = computed(() => this.user().status_title ?? 'free');

  protected readonly news = this.provider.fastMessageCounter;
  protected readonly promoCoins = this.provider.promoCoinCounter;

  protected readonly icons = { ranking: trophyOutline, earnings: barChartOutline };

  protected async openNotification(): Promise<void> {
    await this.notifications.open(1);
  }

  protected openWallet(): void {
    void this.pages.open('wallet');
  }

  protected openNews(): void {
    void this.ranking.openNews();
  }

  protected openEarnings(): void {
    void this.ranking.openEarnings();
  }

  protected async openDrovoEditModal(): Promise<void> {
    const profile = await this.taps.of(this.profile);
    await profile?.edit();
  }
}

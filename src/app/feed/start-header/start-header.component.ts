import { Component, computed, inject, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { barChartOutline, trophyOutline } from 'ionicons/icons';
import { Pages } from '../../core/pages/pages';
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
  readonly logo = output();

  private readonly provider = inject(UserProvider);
  private readonly storage = inject(KeyValueStore);
  private readonly pages = inject(Pages);
  private readonly ranking = inject(RankingAndEarnings);
  private readonly toasts = inject(Toasts);
  private readonly editor = injectLater(() => import('../../drovante/shared/drovante-profile.service').then(m => m.DrovanteProfile));

  protected readonly user = this.provider.currentUser;
  protected readonly isDrovante = computed(() => this.user().is_drovante ?? false);
  protected readonly status = computed(() => this.user().status_title ?? 'free');

  protected readonly news = this.provider.fastMessageCounter;
  protected readonly promoCoins = this.provider.promoCoinCounter;

  protected readonly icons = { ranking: trophyOutline, earnings: barChartOutline };

  protected async openNotification(): Promise<void> {
    await this.storage.set('notification_active_page', 1);
    await this.pages.openTab('all-notifications');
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
    await this.editor().then(editor => editor.edit(), (error: unknown) => this.toasts.failure(error));
  }
}

import { inject, Service } from '@angular/core';
import { Overlays } from '../../core/panels/overlays';
import { UserProvider } from '../../core/users/user-provider';

/** What the signed-in user has earned, and the news from the makers of the app: one screen, over whatever is open. */
@Service()
export class RankingAndEarnings {
  private readonly overlays = inject(Overlays);
  private readonly user = inject(UserProvider);

  /** With `promoCoins`, the list of these is open, too. */
  openEarnings({ promoCoins = false } = {}): Promise<void> {
    return this.open('earnings', { promoCoins });
  }

  /** With the id of a message, as pushes carry it, that one is open, too. */
  openNews(message?: number): Promise<void> {
    return this.open('ranking', { message });
  }

  private open(moduleName: 'earnings' | 'ranking', inputs: Record<string, unknown>): Promise<void> {
    this.user.saveActivity({ action: `enter_${moduleName}` }).catch(() => undefined);
    return this.overlays.modal(() => import('../ranking-and-earnings/ranking-and-earnings.page').then(m => m.RankingAndEarningsPage),
      { inputs: { moduleName, ...inputs }, isPage: true });
  }
}

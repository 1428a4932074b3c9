import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { inCents, LEAST_PAYOUT_CENTS } from '@contract/words';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { Refusal } from '../../core/requests/api.service';
import { UserProvider } from '../../core/users/user-provider';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ApiWallet } from './api-wallet';
import { Balance } from './balance.service';
import { Pin } from './pin.service';
import { Transfers } from './transfers.service';

/**
 * Earned money on its way to the own PayPal account. Each step asks for the PIN and answers false when it wasn't given; what
 * is refused fails with the reason. The wallet itself sends people who want a payout to the support.
 */
@Service()
export class Payouts {
  private readonly api = inject(ApiWallet);
  private readonly profile = inject(OwnProfile);
  private readonly user = inject(UserProvider);
  private readonly balance = inject(Balance);
  private readonly transfers = inject(Transfers);
  private readonly pin = inject(Pin);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslateService);

  /** Saves the PayPal address, and nothing else. */
  async saveEmail(email: string): Promise<boolean> {
    if (!email.trim()) throw this.refusal('proszePodacPoprawnyAdresEmailPaypal');
    if (!await this.pin.confirm()) return false;
    await this.profile.save({ email_paypal: email.trim() });
    return true;
  }

  /** Promotional money is never paid out. */
  async payOff(dollars: number): Promise<boolean> {
    const { main } = await this.balance.read();
    if (inCents(dollars) > main) throw this.refusal('nieMaszWystarczajacejIlosciSrodkow');
    if (!(inCents(dollars) >= LEAST_PAYOUT_CENTS)) throw this.refusal('kwotaMusiBycWiekszaod', `$ ${LEAST_PAYOUT_CENTS / 100}`);
    if (!await this.pin.confirm()) return false;
    await this.api.withdrawFromWallet(dollars);
    await this.transfers.send(this.user.currentUser().id, dollars, token => this.api.withdrawFromWalletCallback(dollars, 'paypal', token));
    await this.toasts.show('zlecenieWyplatyZostaloPrzyjete', TOAST_MS.success);
    return true;
  }

  private refusal(key: string, more = ''): Refusal {
    return new Refusal({ status: 'validation', message: `${this.translate.instant(key)} ${more}`.trim() });
  }
}

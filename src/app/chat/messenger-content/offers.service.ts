import { computed, inject, Injectable, signal } from '@angular/core';
import type { OfferKind } from '@contract/records';
import { LEAST_CONNECTION_CENTS } from '@contract/words';
import { Balance } from '../../wallet/shared/balance.service';
import { MoneyPanels } from '../../wallet/shared/money-panels.service';
import { Conversation, newLocalToken } from './conversation.service';

/** The price offer that is being made in the open conversation. It outlives its sheet. */
@Injectable()
export class Offers {
  private readonly conversation = inject(Conversation);
  private readonly balance = inject(Balance);
  private readonly money = inject(MoneyPanels);

  readonly makeDealType = signal<OfferKind | ''>('');
  /** Dollars an hour, as they were typed. */
  readonly nValue = signal('');
  readonly isComplete = computed(() => !!this.makeDealType() && Number(this.nValue()) > 0);
  /** What is sent again unchanged is the same offer. */
  private readonly token = computed(() => [this.makeDealType(), this.nValue(), newLocalToken()].at(-1)!);

  /** Answers whether it went out. Without a dollar in the wallet the way to add credit opens instead. */
  async sendQuestion(): Promise<boolean> {
    const { total } = await this.balance.read();
    if (total < LEAST_CONNECTION_CENTS) {
      void this.money.showWallet();
      return false;
    }
    await this.conversation.post({
      type: 'make-deal', local_token: this.token(), value: Number(this.nValue()), drovantion_type: this.makeDealType() || null,
    });
    this.forget();
    return true;
  }

  forget(): void {
    this.makeDealType.set('');
    this.nValue.set('');
  }
}

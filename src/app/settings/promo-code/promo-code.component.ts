import { Component, inject, signal } from '@angular/core';
import { IonButton, IonInputOtp, IonSpinner } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Reply } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { Refusal } from '../../core/requests/api.service';
import { latin } from '../../ui/amount-mask';
import { CodeBoxesDirective } from '../../ui/code-boxes.directive';
import { Form } from '../../ui/form';
import { ApiWallet } from '../../wallet/shared/api-wallet';
import { BlockClipboardDirective } from './block-clipboard.directive';

/** Turns a code of ten digits into promotional money. */
@Component({
  selector: 'promo-code',
  imports: [BlockClipboardDirective, CodeBoxesDirective, IonButton, IonInputOtp, IonSpinner, TranslatePipe],
  templateUrl: './promo-code.component.html',
  styleUrls: ['../panel-form.css', './promo-code.component.css'],
})
export class PromoCodeComponent {
  private readonly api = inject(ApiWallet);
  private readonly translate = inject(TranslateService);
  private readonly bus = inject(EventBus);
  protected readonly form = new Form();
  protected readonly pinCode = signal('');
  /** Dollars that an accepted code has brought. */
  protected readonly promotionalValue = signal<number | null>(null);
  /** The answer to a code may get lost: sent again, it has the same token. */
  private sent = { code: '', token: '' };

  protected verifyPromotionalCode(): Promise<void> {
    return this.form.submit(async (): Promise<Reply | void> => {
      const code = latin(this.pinCode());
      if (!code) return this.refusal('proszePodacKodPromocyjny');
      if (code !== this.sent.code) this.sent = { code, token: crypto.randomUUID() };
      try {
        const { value } = await this.api.addBonusCode(code, this.sent.token);
        this.promotionalValue.set(value);
        this.bus.publish('wallet:changed');
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        const { message, error: reason } = error.reply;
        // Its money is there: the answer may have been lost, and the code typed anew.
        return reason === 'used' ? { errors: { code: message ?? '' } } : this.refusal('proszePodacPrawidlowyKodPromocyjny');
      }
    });
  }

  private refusal(key: string): Reply {
    return { errors: { code: this.translate.instant(key) as string } };
  }
}

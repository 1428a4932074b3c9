import { Component, inject, input } from '@angular/core';
import { IonButton, IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { peopleOutline, pricetagOutline, videocamOutline } from 'ionicons/icons';
import type { OfferKind } from '@contract/records';
import { Panel } from '../../core/panels/panel';
import { RATE_MASK } from '../../ui/amount-mask';
import { Form } from '../../ui/form';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { AmountChoiceComponent } from '../../wallet/shared/amount-choice/amount-choice.component';
import type { Offers } from '../messenger-content/offers.service';

/** Offers a Drovante a price of one's own for one connection. */
@Component({
  selector: 'make-deal',
  imports: [AmountChoiceComponent, IonButton, IonIcon, IonSpinner, PageHeaderComponent, TranslatePipe],
  templateUrl: './make-deal.component.html',
  styleUrl: './make-deal.component.css',
})
export class MakeDealComponent {
  readonly offers = input.required<Offers>();
  private readonly panel = inject(Panel);
  protected readonly form = new Form();
  protected readonly mask = RATE_MASK;
  protected readonly icons = { deal: pricetagOutline };
  protected readonly kinds: { type: OfferKind; text: string; icon: string }[] = [
    { type: 'video', text: 'videoConnection', icon: videocamOutline },
    { type: 'person', text: 'Drovo NOW', icon: peopleOutline },
  ];

  /** Back keeps what was typed for the next time; the arrow forgets it. */
  protected closeModalMakeDeal(): void {
    this.offers().forget();
    this.panel.close();
  }

  protected inputChangeInputBlur(): void {
    const { nValue } = this.offers();
    const value = Number(nValue());
    nValue.set(nValue() && Number.isFinite(value) ? value.toFixed(2) : '');
  }

  protected sendQuestion(): Promise<void> {
    return this.form.submit(async () => {
      if (await this.offers().sendQuestion()) this.panel.close();
    });
  }
}

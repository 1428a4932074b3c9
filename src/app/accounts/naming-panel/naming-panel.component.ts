import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { refuses } from '@contract/records';
import { LONGEST_NICK } from '@contract/words';
import { nickReplacer } from '../../core/helpers/nick';
import { Form } from '../../ui/form';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { ApiRegister } from '../shared/api-register';

/** Who came with a social account chooses a nick and may name who has sent them. */
@Component({
  selector: 'naming-panel',
  imports: [IonButton, IonSpinner, TextFieldComponent, TranslatePipe],
  templateUrl: './naming-panel.component.html',
  styleUrl: './naming-panel.component.css',
})
export class NamingPanelComponent {
  private readonly requests = inject(ApiRegister);
  readonly proposedNick = input.required<string>();
  /** Opens the app. */
  readonly finish = input.required<() => Promise<void>>();
  protected readonly nick = linkedSignal(this.proposedNick);
  protected readonly affiliateCode = signal('');
  protected readonly form = new Form();
  protected readonly clean = nickReplacer;
  protected readonly longestNick = LONGEST_NICK;

  protected sendAfterSocialRequest(): Promise<void> {
    return this.form.submit(async () => {
      const reply = await this.requests.afterSocialSetNickAffiliate(this.nick(), this.affiliateCode());
      if (!refuses(reply)) return this.finish()();
      const { error, message } = reply;
      // The field is marked even when nothing is said about it.
      return error ? { ...reply, errors: { [error]: message || ' ' } } : reply;
    });
  }
}

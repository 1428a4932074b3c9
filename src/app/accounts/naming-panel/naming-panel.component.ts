import { Component, ElementRef, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { nickReplacer } from '../../core/nick';
import { ApiRegister } from '../../core/requests/api-register';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { Toasts } from '../../ui/toasts';
import { focusFirstError } from '../auth-content/focus-first-error';

/** Who came with a social account chooses a nick and may name who has sent them. */
@Component({
  selector: 'naming-panel',
  imports: [IonButton, IonSpinner, TextFieldComponent, TranslatePipe],
  templateUrl: './naming-panel.component.html',
  styleUrl: './naming-panel.component.css',
})
export class NamingPanelComponent {
  private readonly requests = inject(ApiRegister);
  private readonly toasts = inject(Toasts);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly proposedNick = input.required<string>();
  /** Opens the app. */
  readonly finish = input.required<() => Promise<void>>();
  protected readonly nick = linkedSignal(this.proposedNick);
  protected readonly affiliateCode = signal('');
  protected readonly errorNick = signal<string | null>(null);
  protected readonly errorAffiliate = signal<string | null>(null);
  protected readonly isSending = signal(false);
  protected readonly clean = nickReplacer;

  protected async sendAfterSocialRequest(): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    this.errorNick.set(null);
    this.errorAffiliate.set(null);
    try {
      const reply = await this.requests.afterSocialSetNickAffiliate(this.nick(), this.affiliateCode());
      if (reply.status === 'ok') return await this.finish()();
      if (reply.error === 'nick') this.errorNick.set(reply.message ?? ' ');
      if (reply.error === 'affiliate') this.errorAffiliate.set(reply.message ?? ' ');
      if (!reply.message || !await focusFirstError(this.element)) await this.toasts.failure({ reply });
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.isSending.set(false);
    }
  }
}
